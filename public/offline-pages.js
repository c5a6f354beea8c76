/**
 * The page's part of the offline worker: app pages come from the network first, and the last served copy starts the app
 * without one. Scripts, styles and fonts are kept by the rest of the worker.
 */

const PAGES = "qlm-app-pages";
/** With a poor signal the kept copy is better than a long wait. */
const PATIENCE = 4000;

const isPage = (address) => /\/((index|sk|en|cs|hu|de)\.html)?$/.test(new URL(address).pathname);
/** One copy a page, whatever the start parameters are. */
const keyOf = (address) => address.split(/[?#]/)[0];

async function keep(address) {
  const answer = await fetch(address, { cache: "no-store", credentials: "same-origin" });
  if (!answer.ok || answer.redirected) return answer;
  await (await caches.open(PAGES)).put(keyOf(address), answer.clone());
  return answer;
}

/** A new build brings new scripts: the kept pages are fetched again first, so that no old page asks for old scripts. */
async function refreshPages() {
  const kept = await (await caches.open(PAGES)).keys();
  const open = await self.clients.matchAll({ includeUncontrolled: true, type: "window" });
  const addresses = [...kept, ...open].map(({ url }) => keyOf(url)).filter(isPage);
  await Promise.all([...new Set(addresses)].map(keep));
}

async function pageFor(request) {
  const fresh = keep(request.url);
  const kept = await (await caches.open(PAGES)).match(keyOf(request.url));
  if (!kept) return fresh;
  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE, kept));
  return Promise.race([fresh.catch(() => kept), late]);
}

self.addEventListener("install", (event) => event.waitUntil(refreshPages()));
self.addEventListener("fetch", (event) => {
  const { request } = event;
  if (request.mode === "navigate" && isPage(request.url)) event.respondWith(pageFor(request));
});
