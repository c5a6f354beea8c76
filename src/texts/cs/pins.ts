import type { Texts } from "..";

export const pins: Texts["pins"] = {
  card: "Moje místa",
  short: "Místa",
  fromCoordinates: "Bod ze souřadnic",
  fromCoordinatesTip: "Bod ze souřadnic (GPS)",
  noSwim:
    "Nastav si stanoviště (ťukni na mapu → „Tady mám stanoviště“) a u každého místa uvidíš vzdálenost, otáčky a směr krmení.",
  castingDistance: "Vzdálenost hodu",
};
