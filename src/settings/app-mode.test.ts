// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { storedChanged } from "../base/stored-changes";
import { isSimple, setUpAppMode, UiMode } from "./app-mode";

beforeEach(() => {
  localStorage.clear();
  document.body.innerHTML = `<button id="uiChip"><span></span></button>
    <div class="uimode"><button data-ui="simple"></button><button data-ui="adv"></button></div><div id="drwBody"></div>`;
});

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["a new user", {}, "simple"],
  ["somebody with an odometer", { "qlm-mileage": "" }, "adv"],
  ["a choice against what is there", { "qlm-ui": "simple", "qlm-pins": "[]" }, "simple"],
  ["a choice of a new user", { "qlm-ui": "adv" }, "adv"],
  ["a word that is no mode", { "qlm-ui": "Adv" }, "simple"],
])("%s", (_, stored, mode) => {
  for (const [key, text] of Object.entries(stored)) localStorage.setItem(key, text);
  const keys = localStorage.length;
  expect(UiMode.get()).toBe(mode);
  UiMode.apply();
  expect(localStorage.length).toBe(keys);
  const on = [...document.querySelectorAll<HTMLElement>(".uimode .on")].map(({ dataset }) => dataset.ui);
  expect([document.body.classList.contains("ui-simple"), on]).toEqual([mode === "simple", [mode]]);
});

test("without a store the app is the advanced one, and stays it", () => {
  const refuse = () => {
    throw new Error("refused");
  };
  vi.stubGlobal("localStorage", new Proxy({}, { get: refuse }));
  UiMode.set("simple");
  expect([UiMode.get(), document.body.classList.contains("ui-simple")]).toEqual(["adv", false]);
});

test("the first spot doesn't change the shown mode, and the chip's next press still switches it", () => {
  setUpAppMode();
  localStorage.setItem("qlm-pins", "[]");
  expect([isSimple(), UiMode.get()]).toEqual([true, "adv"]);
  document.getElementById("uiChip")!.click();
  expect([isSimple(), UiMode.get()]).toEqual([false, "adv"]);
});

test("the page follows the mode that was chosen on another tablet", () => {
  setUpAppMode();
  localStorage.setItem("qlm-ui", "adv");
  storedChanged(["qlm-ui"]);
  expect(isSimple()).toBe(false);
});
