/*
 * Words the side menu in Hungarian: its title, introduction, links and the headings of its groups.
 * The group keys are fixed names for code, while the headings can be reworded freely.
 */
import type { Texts } from "..";

export const drawer: Texts["drawer"] = {
  menu: "Menü",
  title: "Funkciók",
  close: "Menü bezárása",
  intro:
    "Minden választható, és kezdetben ki van kapcsolva. Csak azt kapcsold be, ami kell – az app megjegyzi.",
  autopilot: "Robotpilóta – szkennelés (Vuzod)",
  guide: "Útmutató",
  tour: "Az app bemutatója",
  on: "be",
  groups: {
    map: "Térkép – további nézetek és formák",
    anchor: "Etetés és horgászat",
    radar: "Szonár és halak",
    box: "3D nézet",
    download: "Export és alaptérkép",
    smartphone: "App és fiók",
  },
};
