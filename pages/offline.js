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
/** Longer right after a sign-in, when nothing is known of the new visitor. */
const LONG_PATIENCE = 8000;
/** An answer that takes longer than this never comes. */
const ANSWER_LIMIT = 20_000;
/** Browsers end an installation after five minutes. */
const INSTALLATION_LIMIT = 4.5 * 60_000;
/** The angler's own requests go first: a piece of a new build waits until none has begun for a while. */
const QUIET = 500;
const LONGEST_WAIT = 10_000;
/** When the device was full, the next try comes after this time. */
const FULL_FOR = 24 * 3600_000;

/** What the service says about the visitor stands at the very start of a page's head. */
const SAID = /<head[^>]*>((?:<script\b[^>]*>.*?<\/script>)*)/s;
/** Scripts that are meant for this answer only: a kept copy of them would sign the user out again. */
const ONCE = /<script data-once>.*?<\/script>/s;
/** For a connection that breaks right after a sign-in: the page then takes the visitor and the token from `localStorage`. */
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
/** Any edition will do to ask for the visitor: the service says the same in each. */
const anyEdition = addressOf("sk.html");
/** The start address is that of the sign-in page. */
const pageOf = (url) => {
  const { origin, pathname } = new URL(url);
  return origin + pathname === addressOf("./") ? entry : origin + pathname;
};

/** Marks a cache whose build hasn't taken over yet. If the device was full, its text is the time of that. */
const COMING = addressOf("coming");
/** The pages as they were built, by address. */
const pages = new Map(__PAGES__.map(([name, page]) => [addressOf(name), page]));
/** Matches the guide's pictures, which are kept for the languages that are used. */
const LANGUAGE = /\.(\w\w)\.json$/;
/**
 * All other files of the build, by their address. Each is kept under `address`, which changes with the content; `mark` is the
 * content's hash. `page` is the only edition that needs the file.
 */
const files = new Map(
  __FILES__.map(([file, mark]) => {
    const [name] = file.split("?");
    const [, language] = LANGUAGE.exec(name) ?? [];
    const page = language && addressOf(`${language}.html`);
    return [addressOf(name), { address: addressOf(file), mark, page }];
  }),
);

/** Counts sign-ins and sign-outs: an answer that was asked for before the last one is about the wrong visitor. */
let changes = 0;
let lastRequest = 0;
/** The promise of a repair that is under way. */
let repair = null;

self.addEventListener("install", (event) => event.waitUntil(install()));
self.addEventListener("activate", (event) => event.waitUntil(takeOver()));
self.addEventListener("message", () => {
  lastRequest = Date.now();
});
self.addEventListener("fetch", (event) => {
  const { method, mode, url } = event.request;
  // Tell the worker that is being installed, which sees no requests yet, to let this one go first.
  self.registration.installing?.postMessage("request");
  if (method === "POST" && url.startsWith(addressOf("token?"))) event.respondWith(passSignIn(event.request));
  if (method !== "GET") return;
  if (mode === "navigate") answerPage(event);
  else if (files.has(url) || url.startsWith(addressOf("assets/"))) event.respondWith(fileFor(event.request));
});

async function install() {
  await takeFiles();
  // Another version of the app may have run meanwhile, and another visitor signed in.
  await learnAccount();
  await self.skipWaiting();
}

async function takeOver() {
  await hasCome();
  await dropBuilds({ coming: true });
  await self.clients.claim();
}

const hasCome = async () => (await caches.open(OURS)).delete(COMING);

/**
 * Fetches the files one after the other. When the connection breaks, the next try goes on from there, as does a later build
 * with the same files. The lock keeps other builds from deleting this one.
 */
const takeFiles = () =>
  navigator.locks.request(OURS, { mode: "shared" }, async () => {
    const ours = await caches.open(OURS);
    const fullFor = Date.now() - Number(await (await ours.match(COMING))?.text());
    // A time in the future was written by a wrong clock.
    if (fullFor >= 0 && fullFor < FULL_FOR) throw new Error("The device has no room for this build.");
    await ours.put(COMING, new Response());
    const signal = AbortSignal.timeout(INSTALLATION_LIMIT);
    for (const file of files.values()) {
      if ((await ours.match(file.address)) || (file.page && !(await isOpen(file.page)))) continue;
      await ours.put(file.address, await rightFile(file, signal)).catch(freeSpace);
    }
  });

async function isOpen(page) {
  const open = await self.clients.matchAll({ includeUncontrolled: true });
  return open.some(({ url }) => pageOf(url) === page);
}

/** Fetches the files that only this edition needs. The app works without them, so on a full device the build stays. */
async function takeFilesOf(page) {
  const ours = await caches.open(OURS);
  for (const file of files.values()) {
    if (file.page !== page || (await ours.match(file.address))) continue;
    await ours.put(file.address, await rightFile(file));
  }
}

/** On a full device the half-fetched build is deleted: the angler's recordings need the space more. */
async function freeSpace(error) {
  if (error.name === "QuotaExceededError") {
    await caches.delete(OURS);
    await (await caches.open(OURS)).put(COMING, new Response(String(Date.now())));
  }
  throw error;
}

/**
 * The file as it was built, from another build on the device or from the service. Proxies may answer with pages of their own
 * or with half a file, and caches on the way may keep that: the second try has a new address, which they don't know.
 */
async function rightFile({ address, mark }, signal) {
  const isRight = async (answer) => answer.ok && isUsable(answer, address) && (await markOf(answer)) === mark;
  const kept = await keptFile(address);
  if (kept && (await isRight(kept))) return kept;
  for (const asked of [address, `${address}?${Date.now()}`]) {
    const answer = await fetchWhenQuiet(asked, signal);
    if (await isRight(answer)) return answer;
  }
  throw new Error(`The service has another file: ${address}`);
}

/** Browsers refuse scripts and styles that come with another content type. */
function isUsable({ headers }, address) {
  const type = headers.get("Content-Type") ?? "";
  return !/\.(js|css)$/.test(address) || /javascript|css/.test(type);
}

async function markOf(answer) {
  const hash = await crypto.subtle.digest("SHA-256", await answer.clone().arrayBuffer());
  const text = btoa(String.fromCharCode(...new Uint8Array(hash)));
  return text.slice(0, 10).replaceAll("+", "-").replaceAll("/", "_");
}

async function fetchWhenQuiet(address, signal) {
  const latest = Date.now() + LONGEST_WAIT;
  while (Date.now() < Math.min(lastRequest + QUIET, latest)) {
    await new Promise((resolve) => setTimeout(resolve, QUIET));
  }
  return fetch(address, { priority: "low", signal });
}

/** The file from the cache of any build. */
const keptFile = (address) => caches.match(address, { ignoreVary: true });

async function fileFor(request) {
  const file = files.get(request.url);
  // A page of an earlier build may ask for more of its own scripts.
  if (!file) return (await keptFile(request.url)) ?? fetch(request);
  return (await caches.match(file.address, { cacheName: OURS, ignoreVary: true })) ?? rightFile(file);
}

/** Browsers and cleaning programs may delete the files of an installed worker. */
async function repairFiles() {
  if ((await caches.has(OURS)) && !(await caches.match(COMING, { cacheName: OURS }))) return;
  repair ??= takeFiles()
    .then(hasCome)
    .finally(() => {
      repair = null;
    });
  await repair;
}

/**
 * Builds that have been replaced go when none of their pages is open any more: each page holds a lock with the name of its
 * build. Those that never came whole go when another one takes over.
 */
async function dropBuilds({ coming }) {
  const others = (await caches.keys()).filter((name) => name.startsWith(BUILDS) && name !== OURS);
  for (const name of others) {
    await navigator.locks.request(name, { ifAvailable: true }, async (lock) => {
      if (!lock) return;
      const isComing = Boolean(await caches.match(COMING, { cacheName: name }));
      if (isComing === coming) await caches.delete(name);
    });
  }
}

function answerPage(event) {
  const { url } = event.request;
  const address = pageOf(url);
  if (!pages.has(address)) {
    event.waitUntil(inBackground(lastSaid().then((said) => said ?? learnAccount())));
    return;
  }
  const edition = address === entry ? null : editionAskedFor(new URL(url).search);
  if (edition) {
    event.respondWith(Response.redirect(edition));
    return;
  }
  const before = changes;
  const answer = askService(event.request, address);
  event.waitUntil(inBackground(answer.then(({ said }) => remember(said, address, before))));
  const repaired = repairFiles().then(() => takeFilesOf(address));
  event.waitUntil(inBackground(repaired.finally(() => dropBuilds({ coming: false }))));
  event.respondWith(openPage(address, answer));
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
async function openPage(address, answer) {
  const last = address === entry ? "" : await lastSaid();
  const known = { said: last ?? AS_SIGNED_IN };
  const late = new Promise((resolve) => {
    setTimeout(resolve, last === undefined ? LONG_PATIENCE : PATIENCE, known);
  });
  const { said, instead } = await Promise.race([answer.catch(() => known), late]);
  if (instead) return instead;
  const page = pages.get(address).replace("<head>", (head) => head + said);
  return new Response(page, { headers: { "Content-Type": "text/html; charset=utf-8" } });
}

/**
 * What the service says about the visitor, and what it wants to be shown instead of the kept page. Refusals and foreign pages
 * say nothing: they may come from anything between here and the service.
 */
async function askService(request, address) {
  const signal = AbortSignal.timeout(ANSWER_LIMIT);
  const answer = await fetch(request, { cache: "no-store", redirect: "follow", signal });
  const page = answer.ok ? await answer.clone().text() : "";
  if (isPage(page, address)) {
    const [, said] = SAID.exec(page);
    return { said, instead: showsNewest(answer) ? answer : null };
  }
  if (answer.redirected && isPage(page, pageOf(answer.url)))
    return { instead: Response.redirect(answer.url) };
  throw new Error(`The service answered ${answer.status} without a page of the app: ${answer.url}`);
}

/** Recognises this page of any build: each page begins with a script of its own name. */
function isPage(text, address) {
  const name = /(\w+)\.html$/.exec(address)?.[1];
  return text.includes("<title>QLM Rize dur</title>") && text.includes(`"./assets/${name}-`);
}

/** On a developer's machine the service's page is shown, not the kept one, so that each change is seen at once. */
const showsNewest = ({ headers }) => self.location.hostname === "localhost" && headers.has("X-QLM-Newest");

async function remember(said, address, before) {
  if (said === undefined || before !== changes) return;
  const lasting = said.replace(ONCE, "");
  if (lasting !== said) await tellSignedOut();
  if (address !== entry) await (await caches.open(ACCOUNT)).put(anyEdition, new Response(lasting));
}

const lastSaid = async () => (await caches.match(anyEdition, { cacheName: ACCOUNT }))?.text();

async function learnAccount() {
  const before = changes;
  const { said } = await askService(anyEdition, anyEdition);
  await remember(said, anyEdition, before);
}

/** Tells the open pages that the session has ended: those that were opened from the cache don't know it. */
async function tellSignedOut() {
  for (const client of await self.clients.matchAll()) client.postMessage("signed out");
}

/** After a sign-in or sign-out, what is known of the last visitor is deleted. */
async function passSignIn(request) {
  const answer = await fetch(request);
  if (answer.ok || request.url.endsWith("a=logout")) {
    changes++;
    await caches.delete(ACCOUNT);
  }
  return answer;
}

/** Failures are only logged: the next page that is opened tries again. */
const inBackground = (work) => work.catch((error) => console.warn("offline pages:", error));
