/**
 * The offline worker: with it the app opens at once, also without a connection. It belongs to one build, and takes over
 * when all of that build lies on the device; until then the one before it goes on. Only the account comes from the service
 * each time a page is opened: the scripts that tell the page who the visitor is.
 */

/** The caches of all builds begin with this. */
const BUILDS = "qlm-app-";
const THIS_BUILD = BUILDS + __BUILD_ID__;

const addressOf = (file) => new URL(file, self.location.href).href;

const signInPage = addressOf("index.html");
/** The pages as they were built, by address. */
const pages = new Map(__PAGES__.map(([name, page]) => [addressOf(name), page]));

/** Matches the guide's pictures, which are kept for the languages that are used. */
const LANGUAGE = /\.(\w\w)\.json$/;
/**
 * All other files of the build, by their address. Each is kept under `address`, which changes with the content; `hash` is that of
 * the content. `page` is the only edition that needs the file.
 */
const files = new Map(
  __FILES__.map(([file, hash]) => {
    const [name] = file.split("?");
    const [, language] = LANGUAGE.exec(name) ?? [];
    const page = language && addressOf(`${language}.html`);
    return [addressOf(name), { address: addressOf(file), hash, page }];
  }),
);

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
  else if (files.has(url) || url.startsWith(addressOf("assets/")))
    event.respondWith(answerFile(event.request));
});

async function install() {
  await fetchBuild();
  // Another version of the app may have run meanwhile, and another visitor signed in.
  await askForAccount();
  await self.skipWaiting();
}

async function takeOver() {
  await markComplete();
  await deleteBuilds({ incomplete: true });
  await self.clients.claim();
}

/** Failures are only logged: the next page that is opened tries again. */
const inBackground = (work) => work.catch((error) => console.warn("offline pages:", error));

/** An entry in the cache of a build that hasn't taken over yet. If the device was full, its text is the time of that. */
const INCOMPLETE = addressOf("coming");
/** When the device was full, the next try comes after this time. */
const FULL_FOR = 24 * 3600_000;
/** Browsers end an installation after five minutes. */
const INSTALLATION_LIMIT = 4.5 * 60_000;

/**
 * Fetches the files one after the other. When the connection breaks, the next try goes on from there, as does a later build
 * with the same files. The lock keeps other builds from deleting this one.
 */
const fetchBuild = () =>
  navigator.locks.request(THIS_BUILD, { mode: "shared" }, async () => {
    const cache = await caches.open(THIS_BUILD);
    const fullFor = Date.now() - Number(await (await cache.match(INCOMPLETE))?.text());
    // A time in the future was written by a wrong clock.
    if (fullFor >= 0 && fullFor < FULL_FOR) throw new Error("The device has no room for this build.");
    await cache.put(INCOMPLETE, new Response());
    await fetchMissing(({ page }) => !page || isOpen(page), AbortSignal.timeout(INSTALLATION_LIMIT)).catch(
      freeSpace,
    );
  });

async function fetchMissing(isNeeded, signal) {
  const cache = await caches.open(THIS_BUILD);
  for (const file of files.values()) {
    if ((await cache.match(file.address)) || !(await isNeeded(file))) continue;
    await cache.put(file.address, await intactFile(file, signal));
  }
}

async function isOpen(page) {
  const open = await self.clients.matchAll({ includeUncontrolled: true });
  return open.some(({ url }) => pageOf(url) === page);
}

/** On a full device the half-fetched build is deleted: the angler's recordings need the space more. */
async function freeSpace(error) {
  if (error.name === "QuotaExceededError") {
    await caches.delete(THIS_BUILD);
    await (await caches.open(THIS_BUILD)).put(INCOMPLETE, new Response(String(Date.now())));
  }
  throw error;
}

const markComplete = async () => (await caches.open(THIS_BUILD)).delete(INCOMPLETE);

/** The promise of a repair that is under way. */
let repair = null;

/** Browsers and cleaning programs may delete the files of an installed worker. */
async function repairBuild() {
  if ((await caches.has(THIS_BUILD)) && !(await caches.match(INCOMPLETE, { cacheName: THIS_BUILD }))) return;
  repair ??= fetchBuild()
    .then(markComplete)
    .finally(() => {
      repair = null;
    });
  await repair;
}

/**
 * Deletes other builds: the incomplete ones when this one takes over, the replaced ones when none of their pages is open any
 * more. Each page holds a lock with the name of its build.
 */
async function deleteBuilds({ incomplete }) {
  const others = (await caches.keys()).filter((name) => name.startsWith(BUILDS) && name !== THIS_BUILD);
  for (const name of others) {
    await navigator.locks.request(name, { ifAvailable: true }, async (lock) => {
      if (!lock) return;
      const isIncomplete = Boolean(await caches.match(INCOMPLETE, { cacheName: name }));
      if (isIncomplete === incomplete) await caches.delete(name);
    });
  }
}

async function answerFile(request) {
  const file = files.get(request.url);
  // A page of an earlier build may ask for more of its own scripts.
  if (!file) return (await fromAnyBuild(request.url)) ?? fetch(request);
  return (await caches.match(file.address, { cacheName: THIS_BUILD, ignoreVary: true })) ?? intactFile(file);
}

const fromAnyBuild = (address) => caches.match(address, { ignoreVary: true });

/**
 * The file as it was built, from another build on the device or from the service. Proxies may answer with pages of their own
 * or with half a file, and caches on the way may keep that: the second try has a new address, which they don't know.
 */
async function intactFile({ address, hash }, signal) {
  const isIntact = async (answer) =>
    answer.ok && hasRightType(answer, address) && (await hashOf(answer)) === hash;
  const kept = await fromAnyBuild(address);
  if (kept && (await isIntact(kept))) return kept;
  for (const asked of [address, `${address}?${Date.now()}`]) {
    const answer = await fetchWhenQuiet(asked, signal);
    if (await isIntact(answer)) return answer;
  }
  throw new Error(`The service has another file: ${address}`);
}

/** Browsers refuse scripts and styles that come with another content type. */
function hasRightType({ headers }, address) {
  const type = headers.get("Content-Type") ?? "";
  return !/\.(js|css)$/.test(address) || /javascript|css/.test(type);
}

async function hashOf(answer) {
  const hash = await crypto.subtle.digest("SHA-256", await answer.clone().arrayBuffer());
  const text = btoa(String.fromCharCode(...new Uint8Array(hash)));
  return text.slice(0, 10).replaceAll("+", "-").replaceAll("/", "_");
}

/** The angler's own requests go first: a file of a new build waits until none has begun for a while. */
const QUIET = 500;
const LONGEST_WAIT = 10_000;
let lastRequest = 0;

async function fetchWhenQuiet(address, signal) {
  const latest = Date.now() + LONGEST_WAIT;
  while (Date.now() < Math.min(lastRequest + QUIET, latest)) {
    await new Promise((resolve) => setTimeout(resolve, QUIET));
  }
  return fetch(address, { priority: "low", signal });
}

/** A good connection tells who the visitor is within this time; for a poor one the page doesn't wait. */
const PATIENCE = 500;
/** Longer right after a sign-in, when nothing is known of the new visitor. */
const LONG_PATIENCE = 8000;

function answerPage(event) {
  const { url } = event.request;
  const address = pageOf(url);
  if (!pages.has(address)) {
    event.waitUntil(inBackground(keptAccount().then((account) => account ?? askForAccount())));
    return;
  }
  const edition = address === signInPage ? null : editionAskedFor(new URL(url).search);
  if (edition) {
    event.respondWith(Response.redirect(edition));
    return;
  }
  const before = accountChanges;
  const answer = askService(event.request, address);
  event.waitUntil(inBackground(answer.then(({ account }) => keepAccount(account, address, before))));
  event.waitUntil(inBackground(completeFor(address)));
  event.respondWith(openPage(address, answer));
}

/** The start address is that of the sign-in page. */
function pageOf(url) {
  const { origin, pathname } = new URL(url);
  return origin + pathname === addressOf("./") ? signInPage : origin + pathname;
}

/** `lang` leads to another edition, with the other parameters as they stand. */
function editionAskedFor(search) {
  const edition = addressOf(`${new URLSearchParams(search).get("lang")}.html`);
  if (edition === signInPage || !pages.has(edition)) return null;
  const others = search
    .slice(1)
    .split("&")
    .filter((parameter) => parameter && !/^lang(=|$)/.test(parameter));
  return others.length ? `${edition}?${others.join("&")}` : edition;
}

/** Fetches what this edition needs and the device lacks, and deletes what no page needs any more. */
const completeFor = (edition) =>
  repairBuild()
    // The app works without these files, so on a full device the build stays.
    .then(() => fetchMissing(({ page }) => page === edition))
    .finally(() => deleteBuilds({ incomplete: false }));

/** The page of this build for the visitor whom the service names, or else for the last one. */
async function openPage(address, answer) {
  const kept = address === signInPage ? "" : await keptAccount();
  const withoutAnswer = { account: kept ?? AS_SIGNED_IN };
  const late = new Promise((resolve) => {
    setTimeout(resolve, kept === undefined ? LONG_PATIENCE : PATIENCE, withoutAnswer);
  });
  const { account, instead } = await Promise.race([answer.catch(() => withoutAnswer), late]);
  if (instead) return instead;
  const page = pages.get(address).replace("<head>", (head) => head + account);
  return new Response(page, { headers: { "Content-Type": "text/html; charset=utf-8" } });
}

/** The cache of the last account, for the pages of every build. */
const ACCOUNT = "qlm-app.account";
/** Any edition will do to ask for the account: the service says the same in each. */
const anyEdition = addressOf("sk.html");
/** An answer that takes longer than this never comes. */
const ANSWER_LIMIT = 20_000;
/** The account stands at the very start of a page's head. */
const ACCOUNT_IN_PAGE = /<head[^>]*>((?:<script\b[^>]*>.*?<\/script>)*)/s;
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
/** Counts sign-ins and sign-outs: an answer that was asked for before the last one is about the wrong visitor. */
let accountChanges = 0;

const keptAccount = async () => (await caches.match(anyEdition, { cacheName: ACCOUNT }))?.text();

async function askForAccount() {
  const before = accountChanges;
  const { account } = await askService(anyEdition, anyEdition);
  await keepAccount(account, anyEdition, before);
}

/**
 * The account, and what the service wants to be shown instead of the kept page. Refusals and foreign pages tell nothing: they
 * may come from anything between here and the service.
 */
async function askService(request, address) {
  const signal = AbortSignal.timeout(ANSWER_LIMIT);
  const answer = await fetch(request, { cache: "no-store", redirect: "follow", signal });
  const page = answer.ok ? await answer.clone().text() : "";
  if (isPage(page, address)) {
    const [, account] = ACCOUNT_IN_PAGE.exec(page);
    return { account, instead: showsNewest(answer) ? answer : null };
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

async function keepAccount(account, address, before) {
  if (account === undefined || before !== accountChanges) return;
  const lasting = account.replace(ONCE, "");
  if (lasting !== account) await tellSignedOut();
  if (address !== signInPage) await (await caches.open(ACCOUNT)).put(anyEdition, new Response(lasting));
}

/** Tells the open pages that the session has ended: those that were opened from the cache don't know it. */
async function tellSignedOut() {
  for (const client of await self.clients.matchAll()) client.postMessage("signed out");
}

/** After a sign-in or sign-out, what is known of the last visitor is deleted. */
async function passSignIn(request) {
  const answer = await fetch(request);
  if (answer.ok || request.url.endsWith("a=logout")) {
    accountChanges++;
    await caches.delete(ACCOUNT);
  }
  return answer;
}
