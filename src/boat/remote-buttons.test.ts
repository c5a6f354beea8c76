// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { Live } from "../live/live";
import { LastMission, MissionStore } from "../mission/members";
import { Auto } from "./auto";
import { panelMessage } from "./messages";
import { RemoteButtons, setUpRemoteButtons } from "./remote-buttons";

vi.mock("./messages", { spy: true });

document.body.innerHTML = `
  <select id="pbtnA" data-b="0"></select> <select id="pbtnB" data-b="1"></select> <p id="pbtnMsg"></p>`;
const select = document.querySelector<HTMLSelectElement>("#pbtnA")!;
const note = () => document.querySelector("#pbtnMsg")?.textContent;
let message = "";
vi.mocked(panelMessage).mockImplementation((text) => {
  message = text.replace("🎮 Button A on the controller: ", "");
});
setUpRemoteButtons();

const send = vi.fn();
const hear = (...bytes: number[]) => RemoteButtons.rx(Uint8Array.from(bytes));
const press = (action: number) => hear(0, 0, 0, action);

beforeEach(() => {
  window.DozirizArer = { send };
  send.mockClear();
  Auto.connected = true;
  RemoteButtons.forget();
  RemoteButtons.render();
});

test("a choice counts once the remote control has taken it", () => {
  expect(select.disabled).toBe(true);
  hear(0, 0, 2, 4);
  expect([select.disabled, select.value, note()]).toEqual([false, "4", "Loaded from the controller."]);

  const choose = (value: string) => {
    select.value = value;
    select.dispatchEvent(new Event("change"));
  };
  choose("");
  expect([select.value, send.mock.calls]).toEqual(["4", []]);
  choose("5");
  expect(send.mock.calls).toEqual([[expect.stringMatching(/^16a50403000105/)]]);
  hear(2, 0, 1, 5);
  expect([select.value, note()]).toEqual(["4", expect.stringContaining("(error 2)")]);
  hear(0, 0, 1, 5);
  expect([select.value, note()]).toEqual(["5", "✅ Saved in the controller: button A = Save spot."]);
});

test("a press does what the remote control is known to do; a new link forgets that", () => {
  hear(0, 0, 2, 4);
  press(9);
  expect(message).toBe("Stealth (invisible) (the boat carries it out).");
  RemoteButtons.forget();
  press(9);
  expect(message).toBe("action 9 (the boat carries it out).");
  press(0);
  expect(message).toBe("nothing (the boat carries it out).");
});

test("Save spot makes a pin where the boat is, as deep as the sonar says", () => {
  press(5);
  expect([message, app.allPins]).toEqual(["save spot – the boat has no position.", []]);
  Auto.boat = { lat: 48, lon: 17, t: 0 };
  press(5);
  Object.assign(Live, { on: true, last: { la: 48, lo: 17, d: 3.46 } });
  press(5);
  expect(message).toBe("spot saved (3.5 m).");
  expect(app.allPins).toMatchObject([
    { la: 48, lo: 17, d: 0 },
    { d: 3.46, note: "Button A (controller)" },
  ]);
  expect(app.allPins[0]).not.toHaveProperty("k");
});

test("missions are continued and repeated when there are any", () => {
  press(1);
  expect(message).toBe("continue the mission – there is no unfinished mission.");
  press(2);
  expect(message).toBe("repeat the mission – there is no previous mission.");
  const [resume, run] = [vi.fn(), vi.fn()];
  MissionStore.get.perform(() => ({ wps: [], idx: -1, off: 0, t: 0, begun: true }));
  const wps = [1, 2].map((lon) => ({ lat: 48, lon }));
  LastMission.get.perform(() => ({ wps, mission: "scan", t: 0 }));
  Auto.resumeRest.also(resume);
  LastMission.run.also(run);
  press(1);
  press(2);
  expect([resume.mock.calls, run.mock.calls.length, message]).toEqual([
    [[true]],
    1,
    "repeating the last mission (2 points).",
  ]);
});
