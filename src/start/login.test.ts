// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startLogin } from "./login";

/**
 * These three mocks are shared by all tests, so `beforeEach` clears their calls. Indexes such as
 * `mock.calls[0]` count within one test only.
 */
const sent = vi.fn<typeof fetch>();
const replace = vi.fn();
const bootOk = vi.fn();
const field = (id: string) => document.getElementById(id) as HTMLInputElement;
const language = (code: string) =>
  [...document.querySelectorAll<HTMLElement>("#lang button")].find((b) => b.textContent?.trim() === code)!;

/**
 * Fills in the form, submits it and waits for either outcome: the page is replaced, or the button
 * can be pressed again after a failure. An `Error` stands for a failed connection, a `Response`
 * for an answer of any status.
 */
async function signIn(answer: Response | Error): Promise<void> {
  if (answer instanceof Error) sent.mockRejectedValue(answer);
  else sent.mockResolvedValue(answer);
  field("em").value = " jano@veldorka.sk ";
  field("pw").value = " heslo ";
  field("f").dispatchEvent(new Event("submit", { cancelable: true }));
  // Checked without waiting: the button must be locked by the submit handler itself, before the
  // answer arrives.
  expect(field("go").disabled).toBe(true);
  await vi.waitFor(() => expect(replace.mock.calls.length || !field("go").disabled).toBeTruthy());
}

beforeEach(() => {
  vi.clearAllMocks();
  localStorage.clear();
  // The expected addresses repeat this query, which shows that a shared link survives the sign-in.
  history.replaceState(null, "", "?p=48.1,17.2&k=fish");
  document.body.innerHTML = '<p id="wait">…</p><main id="box" hidden></main>';
  vi.spyOn(location, "replace").mockImplementation(replace);
  vi.stubGlobal("fetch", sent);
  // The base ends in a slash, while the expected addresses have just one before `token`.
  vi.stubGlobal("AndroidShell", { apiBase: () => "https://service.test/", bootOk });
});
afterEach(() => vi.unstubAllGlobals());

// There is no edition for `fr` in the expected result: it falls back to `sk.html`, and the query
// is kept.
test.each([
  ["de", "de.html?p=48.1,17.2&k=fish"],
  ["fr", "sk.html?p=48.1,17.2&k=fish"],
])("a signed-in user goes on at once, in the stored language (%s)", (lang, page) => {
  localStorage.setItem("qlm-token", "secret");
  localStorage.setItem("qlm-user", "{}");
  localStorage.setItem("qlm-lang", lang);
  startLogin();
  expect(replace.mock.calls).toEqual([[page]]);
  expect(bootOk).toHaveBeenCalledOnce();
  expect(sent).not.toHaveBeenCalled();
});

test("signing in stores the session and opens the chosen edition", async () => {
  startLogin();
  expect(bootOk).toHaveBeenCalledOnce();
  language("DE").click();
  await signIn(new Response('{"token":"secret","meno":"Jano","approved":1,"admin":false}'));
  const [address, options] = sent.mock.calls[0];
  expect(address).toBe("https://service.test/token?a=login");
  // Refusals are shown in the service's words, so it must know the language.
  expect(new Headers(options?.headers).get("Accept-Language")).toBe("de");
  // The e-mail is trimmed, but the spaces around the password are kept, as they may belong to it.
  expect(options?.body).toBe('{"email":"jano@veldorka.sk","password":" heslo ","device":"Android"}');
  expect(localStorage.getItem("qlm-token")).toBe("secret");
  // The service's `1` is stored as `true`, and the token is kept out of this record, under its own
  // key.
  expect(localStorage.getItem("qlm-user")).toBe('{"meno":"Jano","approved":true,"admin":false}');
  expect(localStorage.getItem("qlm-lang")).toBe("de");
  expect(replace.mock.calls).toEqual([["de.html?p=48.1,17.2&k=fish"]]);
});

const offline = "Signing in needs internet – connect and try again.";
const wrong = "Wrong e-mail or password.";

// An answer that isn't a JSON object counts as being offline, even with status 200. An object
// without a token counts as a refusal: its own `error` is shown if it has one, else the general
// words.
test.each([
  ["no answer", new TypeError("failed"), offline],
  ["a page instead of JSON", new Response("<html>"), offline],
  ["a success that is no object", new Response("null"), offline],
  ["a success without a token", new Response("{}"), wrong],
  ["a refusal without words", new Response("{}", { status: 401 }), wrong],
  [
    "a refusal in the service's words",
    new Response('{"error":"<b>Počkaj</b>"}', { status: 429 }),
    "<b>Počkaj</b>",
  ],
])("%s: the user is told, and what was typed stays", async (_, answer, text) => {
  startLogin();
  language("EN").click();
  await signIn(answer);
  expect(field("err").hidden).toBe(false);
  // `textContent` still contains the tags in the last row, so the service's words were put in as
  // text and not as markup.
  expect(field("err").textContent).toBe(text);
  // Changing the language after the failure must translate the labels without emptying the fields.
  language("SK").click();
  expect(document.documentElement.lang).toBe("sk");
  expect(field("go").textContent).toBe("Prihlásiť");
  expect(field("pw").value).toBe(" heslo ");
  expect(localStorage.getItem("qlm-token")).toBeNull();
});

test("a device without room for the sign-in says so, and the service ends the session", async () => {
  startLogin();
  language("EN").click();
  // Only writing the token fails; other writes are silently dropped until the mock is restored.
  const write = vi.spyOn(localStorage, "setItem").mockImplementation((key) => {
    if (key === "qlm-token") throw new Error("full");
  });
  await signIn(new Response('{"token":"secret","meno":"Jano"}'));
  write.mockRestore();
  expect(field("err").textContent).toContain("The storage of this device is full");
  expect(replace).not.toHaveBeenCalled();
  // The first call was the sign-in. The second sends back the token that couldn't be stored, so
  // that no session stays open that the device can't use.
  const [address, options] = sent.mock.calls[1];
  expect(address).toBe("https://service.test/token?a=logout");
  expect(options?.headers).toEqual({ "X-QLM-Token": "secret" });
});

test("where nothing answers the user hears of it, and can try again", async () => {
  // The real function is taken before the spy replaces it, else the mock would call itself. It
  // ignores the time asked for and aborts after 10 ms, which keeps the test short.
  const { timeout } = AbortSignal;
  vi.spyOn(AbortSignal, "timeout").mockImplementation(() => timeout(10));
  startLogin();
  language("EN").click();
  // This request never answers and fails only when its signal aborts. Without a signal it would
  // hang, and the wait below would run out.
  sent.mockImplementation(
    (_, options) => new Promise((_, fail) => options?.signal?.addEventListener("abort", fail)),
  );
  // An event sent by script skips the browser's check of the fields, so they can stay empty here.
  field("f").dispatchEvent(new Event("submit", { cancelable: true }));
  expect(field("go").textContent).toBe("Signing in…");
  await vi.waitFor(() => expect(field("err").textContent).toBe(offline));
  expect(field("go").disabled).toBe(false);
});

test("a wet thumb opens the registration once", () => {
  const openUrl = vi.fn();
  // Replaces the shell of `beforeEach` with one that can open addresses. Both clicks follow at
  // once, and only the first may get through.
  vi.stubGlobal("AndroidShell", { bootOk, openUrl });
  startLogin();
  field("reg").click();
  field("reg").click();
  expect(openUrl).toHaveBeenCalledOnce();
});
