/**
 * The offline worker: with it the app starts without a connection. Each build has a cache of its own with its scripts,
 * styles and fonts, and with the pages as the service last gave them. A build counts only when it is complete, so a page
 * never meets the scripts of another one.
 */

const BUILDS = "qlm-app-";
const OURS = BUILDS + __BUILD_ID__;
/** With a poor signal the kept page is better than a long wait. */
const PATIENCE = 4000;
/** What the service says to whoever isn't signed in now. A kept copy that said it again would sign the user out. */
const ONCE = /<script data-once>.*?<\/script>/s;

const addressOf = (file) => new URL(file, self.location.href).href;

const files = new Set(__FILES__.map(addressOf));
const entry = addressOf("index.html");
const editions = ["sk", "en", "cs", "hu", "de"].map((language) => addressOf(`${language}.html`));
const pages = [entry, ...editions];

/** Sign-ins and sign-outs so far: a page asked for before one of them names the wrong account when it comes. */
let changes = 0;

/** The address under which a page is kept: one copy, whatever the start parameters are. `lang` asks for an edition. */
function pageOf(address) {
  const { origin, pathname, searchParams } = new URL(address);
  const page = origin + pathname;
  if (page === addressOf("./")) return entry;
  const asked = addressOf(`${searchParams.get("lang")}.html`);
  return editions.includes(page) && editions.includes(asked) ? asked : page;
}

/** The names of these files change with their content. */
const isAsset = (address) => address.startsWith(addressOf("assets/"));

const ourCache = () => caches.open(OURS);
const keptAsset = (address) => caches.match(address, { ignoreVary: true });
const keptBuilds = async () => (await caches.keys()).filter((name) => name.startsWith(BUILDS));

self.addEventListener("install", (event) => event.waitUntil(install()));
self.addEventListener("activate", (event) => event.waitUntil(activate()));
self.addEventListener("fetch", (event) => {
  const { method, mode, url } = event.request;
  if (method === "POST" && url.startsWith(addressOf("token?"))) event.respondWith(passSignIn(event.request));
  if (method !== "GET") return;
  if (mode === "navigate") {
    if (pages.includes(pageOf(url))) answerPage(event);
    else event.waitUntil(whenConnected(takePages()));
  } else if (isAsset(url) || files.has(url)) {
    event.respondWith(fileFor(event.request));
  }
});

async function install() {
  try {
    await Promise.all([...files].map(takeFile));
    await takePages();
  } catch (error) {
    await caches.delete(OURS);
    throw error;
  }
  await self.skipWaiting();
}

/** An earlier build may have the same file already. */
async function takeFile(address) {
  const ours = await ourCache();
  const kept = isAsset(address) && (await keptAsset(address));
  await (kept ? ours.put(address, kept) : ours.add(address));
}

/** The pages that aren't kept yet, or all anew. One after the other, so that they delay nothing that the user waits for. */
async function takePages(anew = false) {
  const ours = await ourCache();
  for (const address of pages) {
    if (!anew && (await ours.match(address))) continue;
    const before = changes;
    const answer = await fetch(address, { cache: "no-store" });
    if (!answer.ok) throw new Error(`The service answered ${answer.status}: ${address}`);
    await keepPage(address, answer, before);
  }
}

/** The build before this one stays: a page that is still open may yet ask for more of its scripts. */
async function activate() {
  const others = (await keptBuilds()).filter((name) => name !== OURS);
  await Promise.all(others.slice(0, -1).map((name) => caches.delete(name)));
  await self.clients.claim();
}

async function fileFor(request) {
  const kept = await (await ourCache()).match(request.url, { ignoreVary: true });
  return kept ?? (await keptAsset(request.url)) ?? fetch(request);
}

function answerPage(event) {
  const { request } = event;
  const before = changes;
  const fresh = fetch(request);
  const keeping = fresh.then(async (answer) => {
    // What is new in one page, such as the user's rights, is missing in all the others.
    if (answer.ok) await takePages(await keepPage(request.url, answer.clone(), before));
  });
  event.waitUntil(whenConnected(keeping));
  event.respondWith(freshOrKept(fresh, request.url));
}

async function freshOrKept(fresh, address) {
  const kept = await (await ourCache()).match(pageOf(address));
  if (!kept) return fresh;
  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE, kept));
  const answered = fresh.then(
    (answer) => (answer.status < 500 ? answer : kept),
    () => kept,
  );
  return Promise.race([answered, late]);
}

/** Tells whether the page differs from the copy before it. Fails for a page of another build, which is not kept. */
async function keepPage(address, answer, before) {
  const text = await answer.text();
  const needed = [...text.matchAll(/"\.\/(assets\/[^"]+)"/g)].map(([, file]) => addressOf(file));
  if (!needed.every((file) => files.has(file))) throw new Error(`No page of this build: ${address}`);
  const page = text.replace(ONCE, "");
  const ours = await ourCache();
  const last = await (await ours.match(pageOf(address)))?.text();
  if (before !== changes) return false;
  const headers = { "Content-Type": "text/html; charset=utf-8" };
  await ours.put(pageOf(address), new Response(page, { headers }));
  if (page !== text) await tellSignedOut();
  return last !== undefined && last !== page;
}

/** The answer may have come too late, after a kept page was shown. */
async function tellSignedOut() {
  for (const client of await self.clients.matchAll()) client.postMessage("signed out");
}

/** The kept pages name the account: they go before the next one could be shown them. */
async function passSignIn(request) {
  const answer = await fetch(request);
  if (answer.ok || request.url.endsWith("a=logout")) {
    changes++;
    for (const name of await keptBuilds()) {
      const build = await caches.open(name);
      await Promise.all(pages.map((page) => build.delete(page)));
    }
  }
  return answer;
}

/** Without a connection the pages stay as they are; the next one that is opened tries again. */
const whenConnected = (work) => work.catch((error) => console.warn("offline pages:", error));
