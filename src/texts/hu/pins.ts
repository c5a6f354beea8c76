/*
 * Holds Hungarian labels for saved places, coordinate entry and casting distance.
 */
import type { Texts } from "..";

/**
 * noSwim sends the user to a menu item by its quoted label, so both must read alike.
 */
export const pins: Texts["pins"] = {
  card: "Helyeim",
  short: "Helyek",
  fromCoordinates: "Pont koordinátából",
  fromCoordinatesTip: "Pont koordinátából (GPS)",
  noSwim:
    "Add meg az állásodat (koppints a térképre → „Itt az állásom”), és minden helynél látod a távolságot, a fordulatokat és az etetés irányát.",
  castingDistance: "Dobótávolság",
};
