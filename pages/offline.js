/**
 * The offline worker: with it the app starts without a connection. Each build has a cache of its own with its scripts,
 * styles and fonts, and with the pages as the service last gave them. A build counts only when it is complete, so a page
 * never meets the scripts of another one.
 */

const BUILDS = "qlm-app-";
const OURS = BUILDS + __BUILD_ID__;
/** With a poor signal the kept page is better than a long wait. */
const PATIENCE = 4000;

const addressOf = (file) => new URL(file, self.location.href).href;

const files = new Set(self.__WB_MANIFEST.map(({ url }) => addressOf(url)));
const pages = new Set(["index", "sk", "en", "cs", "hu", "de"].map((name) => addressOf(`${name}.html`)));

/** The address under which a page is kept: one copy, whatever the start parameters are. */
function pageOf(address) {
  const page = address.split(/[?#]/)[0];
  return page === addressOf("./") ? addressOf("index.html") : page;
}

/** The names of these files change with their content. */
const isAsset = (address) => address.startsWith(addressOf("assets/"));

const ourCache = () => caches.open(OURS);
const keptAsset = (address) => caches.match(address, { ignoreVary: true });

self.addEventListener("install", (event) => event.waitUntil(install()));
self.addEventListener("activate", (event) => event.waitUntil(activate()));
self.addEventListener("fetch", (event) => {
  const { method, mode, url } = event.request;
  if (method !== "GET") return;
  if (mode === "navigate") {
    if (pages.has(pageOf(url))) answerPage(event);
  } else if (isAsset(url) || files.has(url)) {
    event.respondWith(fileFor(event.request));
  }
});

async function install() {
  try {
    await Promise.all([...[...files].map(takeFile), ...(await pagesInUse()).map(takePage)]);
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

async function takePage(address) {
  const answer = await fetch(address, { cache: "no-store" });
  if (!answer.ok || !(await keepPage(address, answer))) throw new Error(`No page of this build: ${address}`);
}

/** The pages that were opened before, also by this first visit. */
async function pagesInUse() {
  const builds = (await caches.keys()).filter((name) => name.startsWith(BUILDS));
  const kept = await Promise.all(builds.map(async (name) => (await caches.open(name)).keys()));
  const open = await self.clients.matchAll({ includeUncontrolled: true, type: "window" });
  const addresses = [...kept.flat(), ...open].map(({ url }) => pageOf(url));
  return [...new Set(addresses)].filter((address) => pages.has(address));
}

/** The build before this one stays: a page that is still open may yet ask for more of its scripts. */
async function activate() {
  const others = (await caches.keys()).filter((name) => name.startsWith(BUILDS) && name !== OURS);
  await Promise.all(others.slice(0, -1).map((name) => caches.delete(name)));
  await self.clients.claim();
}

async function fileFor(request) {
  const kept = await (await ourCache()).match(request.url, { ignoreVary: true });
  return kept ?? (await keptAsset(request.url)) ?? fetch(request);
}

function answerPage(event) {
  const { request } = event;
  const fresh = fetch(request);
  const keeping = fresh.then((answer) => answer.ok && keepPage(request.url, answer.clone()));
  event.waitUntil(keeping.catch(() => {}));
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

/** False for a page of another build, which is not kept. */
async function keepPage(address, answer) {
  const text = await answer.clone().text();
  const needed = [...text.matchAll(/"\.\/(assets\/[^"]+)"/g)].map(([, file]) => addressOf(file));
  if (!needed.every((file) => files.has(file))) return false;
  await (await ourCache()).put(pageOf(address), answer);
  return true;
}
