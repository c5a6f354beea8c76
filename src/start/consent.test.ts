// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { readText, writeJson, writeText } from "../base/store";
import { consentStart, LEGAL, skipsGate } from "./consent";

const answers = vi.fn<typeof fetch>();

beforeEach(() => {
  localStorage.clear();
  window.QLM_SRV = { user: "", csrf: "", approved: true, admin: false };
  vi.stubGlobal("fetch", answers.mockReset());
});
afterEach(() => {
  document.body.innerHTML = "";
});

const queue = () => JSON.parse(readText("qlm-consent-q") ?? "[]").map(({ t }: { t: string }) => t);
const event = (t: string) => ({ action: "grant", v: "1", t });

test.each([
  ["nothing stored", null, "Before using"],
  ["an older version", { v: "2025-01-01.1", t: "" }, "The terms have changed"],
  ["a number as version", { v: 2026 }, "The terms have changed"],
])("the gate with %s", (_, stored, intro) => {
  if (stored) writeJson("qlm-consent", stored);
  const run = vi.fn();
  consentStart(run);
  const page = document.querySelector(".lgpage")!;
  expect(page.textContent).toContain(intro);

  const accept = page.querySelector<HTMLButtonElement>(".pri")!;
  const boxes = [...page.querySelectorAll<HTMLInputElement>("input")];
  for (const box of boxes) {
    expect(accept.disabled).toBe(true);
    box.click();
  }
  expect(run).not.toHaveBeenCalled();
  accept.click();
  expect(run).toHaveBeenCalledOnce();
  expect(LEGAL.ok()).toBe(true);
  expect(document.querySelector(".lgpage")).toBeNull();
});

test.each([
  ["?test", true],
  ["?a=1&testing=2", true],
  ["?test&gate", false],
  ["?latest", false],
  ["", false],
])("the address %s skips the gate: %s", (search, skips) => {
  expect(skipsGate(search)).toBe(skips);
});

test("events go out oldest first and wait from the first refusal on", async () => {
  writeJson("qlm-consent-q", [event("1"), event("2"), event("3")]);
  answers.mockResolvedValueOnce(new Response(null, { status: 204 }));
  answers.mockImplementationOnce(async () => {
    // Another event is queued while this one is being sent.
    writeJson("qlm-consent-q", [event("2"), event("3"), event("4")]);
    return new Response(null, { status: 500 });
  });
  await LEGAL.flush();
  expect(queue()).toEqual(["2", "3", "4"]);
  expect(new Headers(answers.mock.calls[0][1]?.headers).has("X-CSRF-Token")).toBe(false);
});

test("the queue keeps the last twenty events, and an unreadable one counts as empty", async () => {
  window.QLM_SRV = null;
  writeText("qlm-consent-q", "{broken");
  for (let i = 0; i < 21; i++) await LEGAL.queue("grant");
  expect(queue()).toHaveLength(20);
  expect(answers).not.toHaveBeenCalled();
});
