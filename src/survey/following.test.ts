// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { Tablet, tabletNews } from "../app/tablet";
import { setUpFollowing } from "./following";
import { importing } from "./import";
import { rebuild } from "./rebuild";

vi.mock("./rebuild", { spy: true });

test("no empty map is drawn while the scans of the place are on their way", async () => {
  const drawn = vi.mocked(rebuild).mockImplementation(() => {});
  setUpFollowing();
  Tablet.fix = { lat: 48, lon: 17 };
  let arrive = () => {};
  const scans = importing(
    () =>
      new Promise<void>((resolve) => {
        arrive = resolve;
      }),
  );
  // The import starts one microtask after the call. Before that, `arrive` is still the empty
  // function, and calling it would leave `scans` pending for good.
  await Promise.resolve();
  tabletNews();
  expect(drawn).not.toHaveBeenCalled();
  arrive();
  await scans;
  // The count of waiting imports falls only after `scans` has settled, so the news must wait for
  // that too.
  await new Promise((resolve) => setTimeout(resolve));
  tabletNews();
  expect(drawn).toHaveBeenCalledTimes(1);
});
