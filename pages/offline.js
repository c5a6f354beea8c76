/**
 * The offline worker: with it the app opens at once, also without a connection. It belongs to one build, and takes over
 * when all of that build lies on the device; until then the one before it goes on. Only who the visitor is comes from the
 * service, each time a page is opened.
 */

const BUILDS = "qlm-app-";
const OURS = BUILDS + __BUILD_ID__;
/** What the service last said about the visitor, for the pages of every build. */
const ACCOUNT = "qlm-app.account";

/** A good connection tells who the visitor is within this time; for a poor one the page doesn't wait. */
const PATIENCE = 500;
/** It is worth more right after a sign-in, when nothing is known of the new visitor. */
const LONG_PATIENCE = 8000;
/** What takes longer than this never comes. */
const ANSWER_LIMIT = 20_000;
/** Browsers end an installation after five minutes. */
const INSTALLATION_LIMIT = 4.5 * 60_000;
/** The angler's own requests go first: a piece of a new build waits until none has begun for a while. */
const QUIET = 500;
const LONGEST_WAIT = 10_000;
/** So long a full device isn't asked for room again. */
const FULL_FOR = 24 * 3600_000;

/** What the service says about the visitor stands at the very start of a page's head. */
const SAID = /<head[^>]*>((?:<script\b[^>]*>.*?<\/script>)*)/s;
/** What it says to whoever isn't signed in now. A kept copy that said it again would sign the user out. */
const ONCE = /<script data-once>.*?<\/script>/s;
/** The connection may break right after a sign-in: then the page knows the visitor, and what its posts need, from there. */
const AS_SIGNED_IN = `<script>{
  let token, user;
  try {
    token = localStorage.getItem("qlm-token");
    user = token && JSON.parse(localStorage.getItem("qlm-user"));
  } catch {}
  if (user) window.QLM_SRV = { user: user.meno ?? "", csrf: "", token, approved: user.approved, admin: user.admin };
  else location.replace("index.html" + location.search);
}</script>`;

const addressOf = (file) => new URL(file, self.location.href).href;

const entry = addressOf("index.html");
/** The service says the same in each of them. */
const anyEdition = addressOf("sk.html");
/** Stands among the files of a build that the device had no room for. */
const FULL = addressOf("full");
/** The pages as they were built, by address. */
const pages = new Map(__PAGES__.map(([name, page]) => [addressOf(name), page]));
/** All other files of the build. The address that each is fetched and kept under changes with its content. */
const files = new Map(__FILES__.map((file) => [addressOf(file.split("?")[0]), addressOf(file)]));

/** Sign-ins and sign-outs so far: what was asked before one of them is about the wrong visitor when it comes. */
let changes = 0;
let lastRequest = 0;

// The lock tells the other builds that this one is still wanted.
const install = () => navigator.locks.request(OURS, { mode: "shared" }, takeFiles);
self.addEventListener("install", (event) => event.waitUntil(install()));
self.addEventListener("activate", (event) => event.waitUntil(self.clients.claim()));
self.addEventListener("message", () => {
  lastRequest = Date.now();
});
self.addEventListener("fetch", (event) => {
  const { method, mode, url } = event.request;
  // The next build learns of it: its own worker sees no requests yet.
  self.registration.installing?.postMessage("request");
  if (method === "POST" && url.startsWith(addressOf("token?"))) event.respondWith(passSignIn(event.request));
  if (method !== "GET") return;
  if (mode === "navigate") answerPage(event);
  else if (files.has(url) || url.startsWith(addressOf("assets/"))) event.respondWith(fileFor(event.request));
});

/**
 * One after the other. When the line breaks, what has come stays, and the next try goes on from there, as does a later build
 * with the same files.
 */
async function takeFiles() {
  const ours = await caches.open(OURS);
  const fullSince = Number(await (await ours.match(FULL))?.text());
  if (Date.now() - fullSince < FULL_FOR) throw new Error("The device has no room for this build.");
  const signal = AbortSignal.timeout(INSTALLATION_LIMIT);
  for (const address of files.values()) {
    if (await ours.match(address)) continue;
    const file = (await keptFile(address)) ?? (await fetchWhenQuiet(address, signal));
    if (!file.ok) throw new Error(`The service answered ${file.status}: ${address}`);
    await ours.put(address, file).catch(giveRoomBack);
  }
  await learnAccount();
  await self.skipWaiting();
}

/** The angler's recordings need the last room more than half a build does. */
async function giveRoomBack(error) {
  if (error.name === "QuotaExceededError") {
    await caches.delete(OURS);
    await (await caches.open(OURS)).put(FULL, new Response(String(Date.now())));
  }
  throw error;
}

async function fetchWhenQuiet(address, signal) {
  const latest = Date.now() + LONGEST_WAIT;
  while (Date.now() < Math.min(lastRequest + QUIET, latest)) {
    await new Promise((resolve) => setTimeout(resolve, QUIET));
  }
  return fetch(address, { priority: "low", signal });
}

/** Whichever build has it. */
const keptFile = (address) => caches.match(address, { ignoreVary: true });

/** A page of an earlier build may ask for more of its own scripts. */
const fileFor = async (request) => (await keptFile(files.get(request.url) ?? request.url)) ?? fetch(request);

/** They go when none of their pages is open any more: each page holds a lock with the name of its build. */
async function dropEarlierBuilds() {
  const { held } = await navigator.locks.query();
  const wanted = new Set(held.map(({ name }) => name));
  const earlier = (await caches.keys()).filter((name) => name.startsWith(BUILDS) && name < OURS);
  await Promise.all(earlier.filter((name) => !wanted.has(name)).map((name) => caches.delete(name)));
}

function answerPage(event) {
  const { origin, pathname, search } = new URL(event.request.url);
  const asked = origin + pathname;
  const address = asked === addressOf("./") ? entry : asked;
  if (!pages.has(address)) {
    event.waitUntil(inBackground(learnAccount()));
    return;
  }
  const edition = address === entry ? null : editionAskedFor(search);
  if (edition) {
    event.respondWith(Response.redirect(edition));
    return;
  }
  const before = changes;
  const said = askService(event.request);
  event.waitUntil(inBackground(said.then((words) => remember(words, address, before))));
  event.waitUntil(inBackground(dropEarlierBuilds()));
  event.respondWith(openPage(address, said));
}

/** `lang` leads to another edition, with the other parameters as they stand. */
function editionAskedFor(search) {
  const edition = addressOf(`${new URLSearchParams(search).get("lang")}.html`);
  if (edition === entry || !pages.has(edition)) return null;
  const others = search
    .slice(1)
    .split("&")
    .filter((parameter) => parameter && !/^lang(=|$)/.test(parameter));
  return others.length ? `${edition}?${others.join("&")}` : edition;
}

/** The page of this build for the visitor whom the service names, or else for the last one. */
async function openPage(address, said) {
  const last = address === entry ? "" : await lastSaid();
  const known = last ?? AS_SIGNED_IN;
  const late = new Promise((resolve) => {
    setTimeout(resolve, last === undefined ? LONG_PATIENCE : PATIENCE, known);
  });
  const first = await Promise.race([said.catch(() => known), late]);
  if (first instanceof Response) return first;
  const page = pages.get(address).replace("<head>", (head) => head + first);
  return new Response(page, { headers: { "Content-Type": "text/html; charset=utf-8" } });
}

/** What the service says about the visitor. An answer that is no page of the app, such as a refusal, is given as it came. */
async function askService(request) {
  const answer = await fetch(request, { cache: "no-store", signal: AbortSignal.timeout(ANSWER_LIMIT) });
  if (answer.status >= 500) throw new Error(`The service answered ${answer.status}: ${answer.url}`);
  const page = answer.ok ? await answer.clone().text() : "";
  return page.includes("./assets/") ? SAID.exec(page)[1] : answer;
}

async function remember(said, address, before) {
  if (said instanceof Response || before !== changes) return;
  const lasting = said.replace(ONCE, "");
  if (lasting !== said) await tellSignedOut();
  if (address !== entry) await (await caches.open(ACCOUNT)).put(anyEdition, new Response(lasting));
}

const lastSaid = async () => (await caches.match(anyEdition, { cacheName: ACCOUNT }))?.text();

async function learnAccount() {
  if ((await lastSaid()) !== undefined) return;
  const before = changes;
  await remember(await askService(anyEdition), anyEdition, before);
}

/** A page that was opened with what is kept hasn't heard it. */
async function tellSignedOut() {
  for (const client of await self.clients.matchAll()) client.postMessage("signed out");
}

/** The next visitor must not be taken for the last one. */
async function passSignIn(request) {
  const answer = await fetch(request);
  if (answer.ok || request.url.endsWith("a=logout")) {
    changes++;
    await caches.delete(ACCOUNT);
  }
  return answer;
}

/** Whatever fails without a connection is tried again with the next page. */
const inBackground = (work) => work.catch((error) => console.warn("offline pages:", error));
