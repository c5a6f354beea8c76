// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { remotePressed } from "../boat/news";
import { RemoteButtons } from "../boat/remote-buttons";
import { keepMission, keepScan } from "./mission-store";
import { obeyRemote } from "./remote-presses";
import { repeatLastMission, resumeMission } from "./resume";

vi.mock("../boat/messages", { spy: true });
vi.mock("./resume", { spy: true });

let message = "";
vi.mocked(panelMessage).mockImplementation((text) => {
  message = text.replace("🎮 Button A on the controller: ", "");
});
remotePressed.also(obeyRemote);
const press = (action: number) => RemoteButtons.rx(Uint8Array.of(0, 0, 0, action));

test("a press does what the remote control is known to do; a new link forgets that", () => {
  RemoteButtons.rx(Uint8Array.of(0, 0, 2, 4));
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
  const wps = [1, 2].map((lon) => ({ lat: 48, lon, action: 0 }));
  Course.setOff(scanOf(wps));
  keepScan();
  keepMission();
  vi.mocked(repeatLastMission).mockResolvedValueOnce();
  vi.mocked(resumeMission).mockResolvedValueOnce();
  press(1);
  press(2);
  expect([
    vi.mocked(resumeMission).mock.calls,
    vi.mocked(repeatLastMission).mock.calls.length,
    message,
  ]).toEqual([[[true]], 1, "repeating the last mission (2 points)."]);
});
