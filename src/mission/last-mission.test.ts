// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { Course } from "../boat/course";
import { setUpLastMission } from "./last-mission";
import { LastMission } from "./members";
import { tripBy } from "./trip-route";

setUpLastMission();

test("the last mission with a route is kept", () => {
  const wps = [{ lat: 48, lon: 17, action: 4 }];
  Course.setOff(tripBy({ lat: 48, lon: 17, note: "" }, wps));
  LastMission.save();
  Course.isHome();
  LastMission.save();
  expect(LastMission.get()).toMatchObject({ wps, mission: "goto" });
});

test.each([
  ["{", null],
  ['{"wps":[]}', null],
  ['{"wps":[{"lat":null,"lon":17}]}', null],
  ['{"wps":[{"lat":48,"lon":17}]}', { wps: [{ lat: 48, lon: 17, action: 0 }], mission: "scan", t: 0 }],
])("a stored %s", (text, mission) => {
  localStorage.setItem("qlm-lastmis", text);
  expect(LastMission.get()).toEqual(mission);
});
