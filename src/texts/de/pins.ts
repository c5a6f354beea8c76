/*
 * Holds the German labels for the user's saved places, including the hint for when no fishing spot
 * is set yet.
 */
import type { Texts } from "..";

/**
 * The noSwim text quotes the map menu entry „Hier ist mein Angelplatz“, so that entry and this
 * hint must keep the same wording.
 */
export const pins: Texts["pins"] = {
  card: "Meine Plätze",
  short: "Plätze",
  fromCoordinates: "Punkt aus Koordinaten",
  fromCoordinatesTip: "Punkt aus Koordinaten (GPS)",
  noSwim:
    "Setze deinen Angelplatz (Karte antippen → „Hier ist mein Angelplatz“), dann siehst du bei jedem Platz Entfernung, Wicklungen und Futterrichtung.",
  castingDistance: "Wurfweite",
};
