// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { FloatingWindows } from "./windows";

afterEach(() => vi.unstubAllGlobals());

function build(stored: string): void {
  localStorage.setItem("qlm-fwin", stored);
  document.body.innerHTML = `<main class="main"><aside>
    <div class="card adv" id="first"><h2> First </h2><span class="fws">1st</span></div>
    <div class="card" hidden><h2>Second</h2></div>
  </aside></main>`;
  FloatingWindows.wins = [];
  FloatingWindows.init();
}

test("cards become windows under lasting names; one that was open comes back without being stored anew", async () => {
  const stored = '{"first":{"open":true,"x":500,"later":1},"gone":{"open":true}}';
  build(stored);
  const [first, second] = FloatingWindows.wins;
  expect([first.id, second.id]).toEqual(["first", "fw1"]);
  expect([first.w.hidden, second.w.hidden, localStorage.getItem("qlm-fwin")]).toEqual([false, true, stored]);
  expect([first.b.title, first.b.textContent, first.w.contains(first.c)]).toEqual(["First", "1st", true]);
  // In simple mode its button goes, and no empty window is left.
  expect([first.b, first.c].map(({ classList }) => classList.contains("adv"))).toEqual([true, false]);

  expect(second.b.hidden).toBe(true);
  second.c.hidden = false;
  await vi.waitFor(() => expect(second.b.hidden).toBe(false));

  FloatingWindows.close(first);
  expect(JSON.parse(localStorage.getItem("qlm-fwin")!)).toEqual({
    first: { open: false, x: 500, later: 1 },
    gone: { open: true },
  });
});

test("a window whose card comes late has room on a phone, too", async () => {
  vi.stubGlobal("innerWidth", 390);
  build('{"fw1":{"open":true}}');
  const { w, c } = FloatingWindows.wins[1];
  Object.defineProperty(w, "offsetWidth", { get: () => (c.hidden ? 0 : 359) });
  c.hidden = false;
  await vi.waitFor(() => expect(w.style.getPropertyValue("--x")).toBe("19px"));
});

test.each([
  ["where it was", { x: 300, y: 200 }, undefined, [300, 200]],
  ["pulled back from beyond the right and lower edge", { x: 2000, y: 2000 }, undefined, [1190, 748]],
  ["pushed out to the left, its button can still be reached", {}, [-900, -50], [-286, 4]],
  ["never moved: beside the one before", {}, undefined, [124, 124]],
])("a window stands %s", (_, state, to, position) => {
  build(JSON.stringify({ fw1: state }));
  vi.stubGlobal("innerWidth", 1280);
  vi.stubGlobal("innerHeight", 800);
  const second = FloatingWindows.wins[1];
  Object.defineProperty(second.w, "offsetWidth", { value: 380 });
  expect(FloatingWindows.place(second, ...(to ?? []))).toEqual(position);
});
