// @vitest-environment happy-dom
/** The link fails on an order home, or breaks while the live feed still tells where the boat is. */

import { describe, expect, vi } from "vitest";
import { Course } from "../boat/course";
import { Command } from "../boat/frames";
import { callBoatHome } from "./call-home";
import { at, boat, dangers, findAgain, HOME, pass, scan } from "./testing";

vi.mock("../boat/messages", { spy: true });
vi.mock("../live/recording", { spy: true });

const question = () => document.querySelector("#sessDlg:not([hidden])")?.textContent;

function loseLink(): void {
  boat.inReach = false;
  boat.lose();
}

function comeBack(): void {
  boat.inReach = true;
  findAgain();
}

describe("an order home that doesn't arrive", () => {
  dangers([
    [
      "as the link breaks while the route is sent: the low battery is told again at once",
      async () => {
        localStorage.setItem("qlm-back", JSON.stringify({ home: HOME, pts: [at(45, 30), at(10, 30)] }));
        localStorage.setItem("qlm-back-mode", "route");
        await scan();
        boat.state.bat = 5;
        while (Course.doing.is !== "sending") await pass(10);
        loseLink();
        await pass(3000);
        comeBack();
        await pass(10_000);
        expect(question()).toContain("Low battery");
      },
      [],
      false,
      "did not receive its route home",
    ],
    [
      "is repeated though the receiver wanders",
      async () => {
        await scan();
        boat.state.run = false;
        boat.errs = () => [0, 3 * Math.sin((Date.now() / 5000) * 2 * Math.PI)];
        let lost = 1;
        boat.deafTo = ({ command, payload }) =>
          command === Command.control && payload[0] === 11 && payload[1] === 1 && lost-- > 0;
        callBoatHome();
      },
      ["HOME 1"],
      true,
      "sending the home command again",
    ],
  ]);
});
