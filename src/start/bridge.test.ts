// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { setUpAtWork } from "../live/at-work";
import { reportStartFailure, startHead } from "./bridge";

setUpAtWork();

const BASE = "https://service.test/qlm-rize-dur/";
const USER = '{"meno":"Jano","approved":false,"admin":false}';
const sent = vi.fn<typeof fetch>();
const shell = { apiBase: () => BASE, setToken: vi.fn(), bootOk: vi.fn() };
const replace = vi.fn();

/** A page start inside the shell, signed in unless said otherwise. */
function open(stored: Record<string, string> = { "qlm-token": "secret", "qlm-user": USER }): boolean {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  return startHead();
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  localStorage.clear();
  vi.spyOn(location, "replace").mockImplementation(replace);
  vi.spyOn(console, "warn").mockImplementation(() => {});
  sent.mockImplementation(async () => new Response("{}"));
  vi.stubGlobal("fetch", sent);
  vi.stubGlobal("AndroidShell", shell);
  vi.stubGlobal("QLM_NATIVE", undefined);
  vi.stubGlobal("QLM_SRV", undefined);
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test.each([
  ["no token", { "qlm-user": USER }],
  ["no user", { "qlm-token": "secret" }],
  ["an unreadable user", { "qlm-token": "secret", "qlm-user": "{" }],
])("with %s the page is left for the login page and nothing else starts", (_, stored) => {
  history.replaceState(null, "", "?p=48.1,17.2&n=Z%C3%A1toka&lang=de");
  expect(open(stored)).toBe(false);
  history.replaceState(null, "", "?");
  expect(replace.mock.calls).toEqual([["index.html?p=48.1,17.2&n=Z%C3%A1toka"]]);
  expect(Object.keys(localStorage)).toEqual(Object.keys(stored));
  expect(window.fetch).toBe(sent);
  expect(shell.setToken).not.toHaveBeenCalled();
});

test("requests for the service go there with the token; others stay as they are", async () => {
  expect(open()).toBe(true);
  expect(shell.setToken).toHaveBeenCalledWith("secret");
  await fetch("api?a=list", { cache: "no-store", headers: { "x-qlm-token": "forged", Accept: "text/csv" } });
  await fetch("lib/navod.webp");
  const [[address, options], other] = sent.mock.calls;
  expect(address).toBe(`${BASE}api?a=list`);
  expect(options?.cache).toBe("no-store");
  const headers = new Headers(options?.headers);
  const names = ["Accept", "Accept-Language", "X-QLM-Token"];
  expect(names.map((name) => headers.get(name))).toEqual(["text/csv", "en", "secret"]);
  expect(other[0]).toBe("lib/navod.webp");
  expect(other[1]?.headers).toBeUndefined();
});

test("requests that report progress are routed too", () => {
  const calls: unknown[][] = [];
  class Request {
    open(...args: unknown[]) {
      calls.push(args);
    }
    setRequestHeader(...args: unknown[]) {
      calls.push(args);
    }
    send() {}
  }
  vi.stubGlobal("XMLHttpRequest", Request);
  open();
  const request = new XMLHttpRequest();
  request.open("POST", "api?a=upload");
  request.send();
  request.open("GET", "https://tiles.test/1", true);
  request.send();
  expect(calls).toEqual([
    ["POST", `${BASE}api?a=upload`],
    ["X-QLM-Token", "secret"],
    ["GET", "https://tiles.test/1", true],
  ]);
});

test("an ended session leads back to the login page, and the caller still gets the answer", async () => {
  open();
  // Since then the boat has come home.
  localStorage.setItem("qlm-way", JSON.stringify({ t: Date.now() - 11 * 60_000 }));
  sent.mockResolvedValue(new Response('{"error":"ended"}', { status: 401 }));
  const answer = await fetch("api?a=list");
  expect(await answer.json()).toEqual({ error: "ended" });
  expect(replace).toHaveBeenCalledWith("index.html");
  expect(localStorage.getItem("qlm-token")).toBeNull();
  expect(localStorage.getItem("qlm-user")).toBe(USER);
});

test("a page that starts anew while the boat sails stays, though the session has ended", async () => {
  open();
  localStorage.setItem("qlm-way", JSON.stringify({ t: Date.now() - 60_000 }));
  sent.mockResolvedValue(new Response("{}", { status: 401 }));
  await fetch("api?a=list");
  await vi.advanceTimersByTimeAsync(5_000);
  expect(replace).not.toHaveBeenCalled();
  expect(localStorage.getItem("qlm-token")).toBe("secret");
});

test("new rights are kept for the next start; the running page keeps its own", async () => {
  open();
  sent.mockResolvedValueOnce(new Response("<html>"));
  await fetch("api?a=access_me");
  await vi.runAllTimersAsync();
  expect(localStorage.getItem("qlm-user")).toBe(USER);

  sent.mockResolvedValueOnce(new Response('{"approved":true}'));
  expect(await (await fetch("api?a=access_me")).json()).toEqual({ approved: true });
  await vi.runAllTimersAsync();
  expect(localStorage.getItem("qlm-user")).toBe('{"meno":"Jano","approved":true,"admin":false}');
  expect(window.QLM_SRV).toEqual({ user: "Jano", csrf: "", approved: false, admin: false });
});

test("signing out works where nothing answers", async () => {
  open({ "qlm-token": "secret", "qlm-user": USER, "qlm-lang": "hu", "qlm-pins": "[]" });
  sent.mockImplementation(
    (_, options) =>
      new Promise((_, fail) => options!.signal!.addEventListener("abort", () => fail(new Error("cut")))),
  );
  window.QLMLogout?.();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(sent.mock.calls[0][0]).toBe(`${BASE}token?a=logout`);
  expect(Object.keys(localStorage).sort()).toEqual(["qlm-lang", "qlm-pins"]);
  expect(replace).toHaveBeenCalledWith("index.html");
});

test("while the boat is connected the page stays, whatever would leave it", async () => {
  open({ "qlm-token": "secret", "qlm-user": USER });
  Auto.connected = true;
  onTestFinished(() => {
    Auto.connected = false;
  });
  sent.mockResolvedValue(new Response("{}", { status: 401 }));
  await fetch("api?a=list");
  window.QLMLogout?.();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(replace).not.toHaveBeenCalled();
  expect(localStorage.getItem("qlm-token")).toBe("secret");
  expect(document.querySelector(".qdlg")?.textContent).toContain("can't sign out now");
});

test("the language of a tapped link is remembered before its page opens", () => {
  open();
  document.body.innerHTML = '<a data-lang="de"><b>DE</b></a>';
  let atHandler: string | null = null;
  const label = document.querySelector("b")!;
  label.addEventListener("click", () => {
    atHandler = localStorage.getItem("qlm-lang");
  });
  label.click();
  expect(atHandler).toBe("de");
});

test("the shell is told of a healthy start only", () => {
  open();
  window.dispatchEvent(new ErrorEvent("error", { message: "ResizeObserver loop limit exceeded" }));
  vi.advanceTimersByTime(2_999);
  expect(shell.bootOk).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(shell.bootOk).toHaveBeenCalledOnce();

  open();
  reportStartFailure();
  vi.advanceTimersByTime(10_000);
  expect(shell.bootOk).toHaveBeenCalledOnce();
});
