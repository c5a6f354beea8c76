// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { QLMNight } from "./night";
import { setUpTheme, Theme } from "./theme";

/**
 * Checks the looks by their traces in the page and the store: the root element's theme and class,
 * the button's title and the two stored values, gathered into one object so that a whole state is
 * compared at once. Fake timers let the tests step through the delays of the theme's set-up.
 */
const look = () => ({
  light: document.documentElement.dataset.theme === "light",
  red: document.documentElement.classList.contains("qlm-night"),
  next: document.getElementById("themeBtn")!.title,
  stored: [localStorage.getItem("qlm-theme"), localStorage.getItem("qlm-night")],
});

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<button id="themeBtn"></button>';
});

afterEach(() => {
  vi.useRealTimers();
  // Both calls write to the store, so it is cleared after them; otherwise the next test would
  // begin with stored values.
  QLMNight.set(false);
  Theme.set(false);
  localStorage.clear();
});

test("the button goes from dark to light, to night, and back to dark", () => {
  setUpTheme();
  // Runs both delayed steps. The first stores "dark"; the second finds no stored night and only
  // refreshes the icons, so the night's value stays null.
  vi.runAllTimers();
  const press = () => document.getElementById("themeBtn")!.click();
  const toLight = "Light mode (for sunshine)";
  expect(look()).toEqual({ light: false, red: false, next: toLight, stored: ["dark", null] });
  press();
  expect(look()).toEqual({ light: true, red: false, next: "Red night mode", stored: ["light", null] });
  press();
  // Night is entered from the light look, which is switched off first. That is why "dark" is
  // stored beside the night's "1".
  expect(look()).toEqual({ light: false, red: true, next: "Dark mode", stored: ["dark", "1"] });
  press();
  expect(look()).toEqual({ light: false, red: false, next: toLight, stored: ["dark", "0"] });
  // QLMNight.set has run twice by now, but the filter is added only when the page has none.
  expect(document.querySelectorAll("#qlmRedF")).toHaveLength(1);
});

test("a stored night comes back on the dark look, whatever the theme was", () => {
  document.documentElement.dataset.theme = "light";
  localStorage.setItem("qlm-theme", "light");
  localStorage.setItem("qlm-night", "1");
  setUpTheme();
  // This stops between the two delays of 0 and 50 ms: the light look has been applied, the night
  // not yet.
  vi.advanceTimersByTime(10);
  expect(look().light).toBe(true);
  vi.advanceTimersByTime(50);
  expect(look()).toEqual({ light: false, red: true, next: "Dark mode", stored: ["dark", "1"] });
});

test("in the sun, pale text on a light card is darkened, and its own colour comes back", () => {
  // Three cases: pale text on white, text that is dark enough already, and pale text inside
  // ".modes", which the correction leaves out.
  document.body.innerHTML = `
    <div style="background-color: rgb(255, 255, 255)">
      <b style="color: rgb(251, 191, 36)">8 %</b>
      <i style="color: rgb(11, 17, 23)">ok</i>
    </div>
    <div class="modes" style="background-color: rgb(255, 255, 255)"><u style="color: rgb(251, 191, 36)">kept</u></div>`;
  const colours = () =>
    ["b", "i", "u"].map((tag) => document.querySelector<HTMLElement>(tag)!.style.color.replaceAll(" ", ""));
  const before = colours();
  Theme.set(true);
  const [pale, dark, kept] = colours();
  expect([dark, kept]).toEqual(before.slice(1));
  const red = Number(pale.match(/\d+/)![0]);
  // The pale colour has a contrast of about 1.7 on white. Six steps of 0.07 lower its share to
  // 0.58, the first to exceed 4.5, which takes red from 251 to 146.
  expect(red).toBeGreaterThan(100);
  expect(red).toBeLessThan(170);
  Theme.set(false);
  expect(colours()).toEqual(before);
});
