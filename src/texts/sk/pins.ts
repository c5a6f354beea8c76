import type { Texts } from "..";

export const pins: Texts["pins"] = {
  card: "Moje miesta",
  short: "Miesta",
  fromCoordinates: "Bod zo súradníc",
  fromCoordinatesTip: "Bod zo súradníc (GPS)",
  noSwim:
    "Nastav si stanovisko (ťukni na mapu → „Tu mám stanovisko“) a pri každom mieste uvidíš vzdialenosť, otáčky a smer kŕmenia.",
  castingDistance: "Vzdialenosť hodu",
};
