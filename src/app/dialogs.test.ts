// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { boatNeedsPage, isAsking, openDialog, QDlg, type QuestionOptions } from "./dialogs";

// Only the page is cleared here. The queue of questions lives in the module and outlasts a test,
// so each test must get its questions answered or aborted: one left open would hold up those of
// the next test.
afterEach(() => {
  document.body.innerHTML = "";
});

/**
 * A question is shown from a promise callback, even when none is ahead of it, so right after
 * asking there is no overlay yet.
 */
const shown = () => vi.waitUntil(() => document.querySelector<HTMLElement>(".qdlg"));
const press = (key: string) => window.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true }));
const tap = (selector: string) => document.querySelector<HTMLElement>(selector)?.click();
/**
 * A tap beside the box counts only when both the pointerdown and the click hit the overlay itself.
 * The click alone would leave the question open.
 */
const backdrop = () => {
  document.querySelector(".qdlg")?.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  tap(".qdlg");
};

// The answer's type depends on the options. Without a field it is true or false, with one it is
// the text or null, so an accepted empty field ("") differs from a cancelled one (null). Escape on
// a notice still gives true, and the number 5 comes back as "5".
test.each<[string, QuestionOptions, () => void, unknown]>([
  ["accepted", {}, () => tap(".qdok"), true],
  ["cancelled", {}, () => tap(".qdno"), false],
  ["tap beside it", {}, backdrop, false],
  ["notice closed with Escape", { alertOnly: true }, () => press("Escape"), true],
  ["empty field accepted", { input: "" }, () => tap(".qdok"), ""],
  [
    "one of several",
    { input: "b", choices: ["a", "b"].map((value) => [value, value]) },
    () => tap(".choices > button"),
    "a",
  ],
  ["field cancelled", { input: "abc" }, () => press("Escape"), null],
  ["field in a notice", { input: 5, alertOnly: true }, () => tap(".qdok"), "5"],
])("%s", async (_, options, answer, expected) => {
  const asked = QDlg.ask(options);
  await shown();
  answer();
  expect(await asked).toBe(expected);
  expect(document.querySelector(".qdlg")).toBeNull();
});

// The first question is closed by its abort listener. The second is still queued: when its turn
// comes, its signal is already aborted, and it resolves to false without building an overlay.
test("an abort closes the open question, and a waiting one is never shown", async () => {
  const ended = new AbortController();
  const asked = ["first", "second"].map((text) => QDlg.confirm(text, ended));
  await shown();
  ended.abort();
  expect(await Promise.all(asked)).toEqual([false, false]);
  expect(document.querySelector(".qdlg")).toBeNull();
});

test("an abort after the answer doesn't close the next question", async () => {
  const ended = new AbortController();
  const first = QDlg.confirm("first", ended);
  const second = QDlg.confirm("second");
  await shown();
  tap(".qdok");
  expect(await first).toBe(true);
  await shown();
  // The listener of the first question is still attached and runs now. It must stop at its own
  // overlay, which has left the page; otherwise it would mark the app as not asking while the
  // second question is open.
  ended.abort();
  expect(isAsking()).toBe(true);
  tap(".qdok");
  expect([await second, isAsking()]).toEqual([true, false]);
});

test("questions come one at a time, in their order, also after one that failed", async () => {
  // Null options throw while the question is being built. The caller gets that rejection, but the
  // queue waits on a copy with the error caught, so the next question still gets its turn.
  const broken = QDlg.ask(null as unknown as QuestionOptions);
  const [first, second] = [QDlg.confirm("first"), QDlg.confirm("second")];
  await expect(broken).rejects.toThrow();
  await shown();
  expect(document.querySelectorAll(".qdlg")).toHaveLength(1);
  tap(".qdno");
  expect(await first).toBe(false);
  expect((await shown()).textContent).toContain("second");
  tap(".qdok");
  expect(await second).toBe(true);
});

// Each row gives text, options, expected title and expected button. Slovak opening words make a
// question dangerous by themselves, English ones need `danger`, and an explicit false beats the
// words. In the last row the field decides the title and the notice decides the button.
test.each<[string, QuestionOptions, string, string]>([
  ["Delete this point?", {}, "Confirm action", "Yes"],
  ["Delete this point?", { danger: true }, "Are you sure?", "Delete"],
  ["Zmazať bod?", {}, "Are you sure?", "Delete"],
  ["Odpojiť loďku?", { danger: false }, "Confirm action", "Yes"],
  ["Zmazať bod?", { input: "", alertOnly: true }, "Enter a value", "Got it"],
])("%s %j reads “%s”, “%s”", async (text, options, title, ok) => {
  const asked = QDlg.confirm(text, options);
  const box = await shown();
  expect(box.querySelector("h2")?.textContent).toBe(title);
  expect(box.querySelector(".qdok")?.textContent).toBe(ok);
  tap(".qdok");
  await asked;
});

test("a question moves on when the dialog that holds it closes", async () => {
  document.body.innerHTML = "<dialog></dialog>";
  const dialog = document.querySelector("dialog")!;
  dialog.show();
  const asked = QDlg.confirm("Load <b>all</b>?");
  const box = await shown();
  expect(box.parentElement).toBe(dialog);
  // The text is shown as plain characters, so tags in it stay readable and create no elements.
  expect(box.querySelector(".qdtx")?.textContent).toBe("Load <b>all</b>?");
  // The listeners of a dispatched event run before the next line, so the question must be back in
  // the body at once, still open and answerable.
  dialog.removeAttribute("open");
  dialog.dispatchEvent(new Event("close"));
  expect(box.parentElement).toBe(document.body);
  tap(".qdok");
  expect(await asked).toBe(true);
});

test("a key that is held or comes at once is no answer, and the focus returns to where it was", async () => {
  document.body.innerHTML = "<button></button>";
  const button = document.querySelector("button")!;
  button.focus();
  const asked = QDlg.confirm("Delete this point?");
  await shown();
  // The focus arrives by a timer, 30 ms after opening. Before that, Enter could be ignored because
  // of where the focus is, and the next two presses would prove nothing about repeats or reading
  // time.
  await vi.waitUntil(() => document.activeElement?.matches(".qdok"));
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", repeat: true }));
  press("Enter");
  expect(document.querySelector(".qdlg")).not.toBeNull();
  // The same key press that was just refused counts once the reading time is over.
  await vi.waitUntil(() => !document.querySelector(".unread"));
  press("Enter");
  expect(await asked).toBe(true);
  expect(document.activeElement).toBe(button);
});

test("Escape closes a dialog that lies beside the page, unless that can't be cancelled", () => {
  // With this answer `openDialog` takes the non-modal way, where Escape is handled by the app's
  // own key listener and not by the browser.
  boatNeedsPage.perform(() => true);
  const [scans, loading] = ["scans", "loading"].map(() =>
    document.body.appendChild(document.createElement("dialog")),
  );
  // A prevented cancel event makes `dispatchEvent` return false, and the dialog is then not
  // closed.
  loading.addEventListener("cancel", (event) => event.preventDefault());
  const pressEscape = () => document.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  openDialog(scans);
  openDialog(loading);
  pressEscape();
  // Escape goes to the dialog opened last. That one refuses, and the key isn't passed on to the
  // one below. Closing it releases its keys, so the next Escape reaches the other.
  expect([scans.open, loading.open]).toEqual([true, true]);
  loading.close();
  pressEscape();
  expect(scans.open).toBe(false);
});
