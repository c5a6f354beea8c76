/*
 * Checks what pages are told about their visitor, which paths are answered, and how a new build
 * shows. Two services run for all tests, one for local use and one with the operator setting. The
 * scripts put in front of a page's own are run instead of compared as text, so what counts is what
 * the page really gets to know.
 */
import { utimesSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { send, type TestService, testService } from "./testing";

let local: TestService;
let operator: TestService;
beforeAll(async () => {
  local = await testService();
  operator = await testService({ operator: true });
});
afterAll(() => Promise.all([local.close(), operator.close()]));

const get = (service: TestService, url: string, headers = {}) =>
  send(service.app, { method: "GET", url, headers });

/** Runs what the service wrote in front of a page's own scripts, and tells what the page then knows. */
function startOf(page: string) {
  const [written] = page.split("<script src");
  // Like a browser, this ends a script at the first closing tag. A name that got there unescaped
  // would cut the script short, and running it would fail.
  const scripts = [...written.matchAll(/<script[^>]*>(.*?)<\/script>/g)].map(([, script]) => script);
  const window: Record<string, unknown> = {};
  const removed: string[] = [];
  // The parameters stand in for the browser's globals. Only removeItem exists, so a script that
  // used the storage in another way would throw.
  new Function("window", "localStorage", scripts.join("\n"))(window, {
    removeItem: (key: string) => removed.push(key),
  });
  return { ...window, removed };
}

test("a page knows who is signed in, and a name can't become markup", async () => {
  const name = `</script><script>alert("1")`;
  const { cookie } = await local.visitor(name, { approved: true });
  const page = await get(local, "/en.html", { cookie });
  expect(startOf(page.body)).toEqual({
    QLM_SRV: { user: name, csrf: expect.stringMatching(/^.{40,}$/), approved: true, admin: false },
    removed: [],
  });
  // The page holds the visitor's name and csrf value, so no cache may keep it.
  expect(page.headers["cache-control"]).toBe("no-store");
  expect((await get(local, "/app", { cookie })).body).not.toContain(name);
});

// The services come as functions because this table is built before beforeAll has started them.
test.each([
  ["plain local use", () => local, "/en.html", "", { removed: [] }],
  ["a session that has ended", () => local, "/en.html", "qlm-session=old", { removed: ["qlm-token"] }],
  ["a cookie that was lost", () => local, "/index.html", "", { removed: ["qlm-token"] }],
  [
    "a guest of the operator",
    () => operator,
    "/sk.html",
    "",
    { QLM_GUEST: { reg: "auth?mode=register", login: "index.html" }, removed: ["qlm-token"] },
  ],
  ["a guest who wants to sign in", () => operator, "/", "", { removed: ["qlm-token"] }],
])("without a valid session: %s", async (_, service, url, cookie, expected) => {
  expect(startOf((await get(service(), url, { cookie })).body)).toEqual(expected);
});

// The database does exist in the folder data beside dist, so 404 there means that the path was
// refused, not that the file is missing. The codes %2f, %5c and %2e are a slash, a backslash and a
// dot, which must not lead out either. An unknown language is ignored, while a known one
// redirects.
test.each([
  ["/en.html?lang=de", 302],
  ["/en.html?lang=xx", 200],
  ["/assets/en-1.js", 200],
  ["/offline.js", 200],
  ["/app", 200],
  ["/auth?mode=register&lang=hu", 200],
  ["/appka", 200],
  ["/__version", 200],
  ["/test.zip", 200],
  ["/fr.html", 404],
  ["/assets", 404],
  ["/../data/service.db", 404],
  ["/..%2fdata%2fservice.db", 404],
  ["/assets/..%2f..%2fdata/service.db", 404],
  ["/%2e%2e/data/service.db", 404],
  ["/..%5cdata%5cservice.db", 404],
  ["/%00", 404],
])("%s answers %i", async (url, status) => {
  expect((await get(local, url)).statusCode).toBe(status);
});

test("another language keeps the other parameters", async () => {
  const { headers } = await get(local, "/sk.html?test&lang=en&p=48.1,17.2");
  // `test` stays without an equals sign and the comma unencoded; URLSearchParams would have
  // written `test=` and `%2C`.
  expect(headers.location).toBe("./en.html?test&p=48.1,17.2");
});

test("a new build is told from the last one also where all files have the same size and time", async () => {
  const worker = join(local.folder, "dist/offline.js");
  const marks = async () => [
    (await get(local, "/__version")).body,
    (await get(local, "/offline.js")).headers.etag,
  ];
  const deploy = (content: string) => {
    writeFileSync(worker, content);
    // Both builds have the same length, and this gives them the same time, so only their content
    // can tell them apart.
    utimesSync(worker, 0, 0);
    return marks();
  };
  const [version, tag] = await deploy("// build 1");
  // Without a new build both marks must stay the same, or browsers would load everything again.
  expect(await marks()).toEqual([version, tag]);
  const next = await deploy("// build 2");
  expect(next).not.toContain(version);
  expect(next).not.toContain(tag);
});
