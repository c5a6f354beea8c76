/*
 * Holds the English wording for the list of lakes and, under `onMap`, for showing, hiding and
 * joining scans. Counts that can be one or many go through `countOf` with both word forms, while
 * other numbers stand behind a label and need no plural. Entries such as `joined`, `replaced` and
 * `fromFirst` are fragments that need a number or name beside them.
 */
import { countOf } from "../../base/counted";

export const lakes = {
  title: "Lakes",
  intro:
    "Fishing places within 1.5 km are grouped under one lake. Each has its own points, scans, no-go areas and boat home.",
  none: "No lake yet – they are created from your sessions.",
  /** With the lake's number, until it has a name. */
  lake: "Lake",
  // The pair is ordered, singular first and plural second.
  sessions: (n: number) => countOf(n, ["session", "sessions"]),
  // `distance` comes with its unit, as "1.2 km" gives "1.2 km away".
  away: (distance: string) => `${distance} away`,
  open: "Open",
  rename: "Rename",
  close: "Close",
  nameAsk: "Lake name:",
  onMap: {
    hidden: "hidden",
    joining: (scans: number) => `Joining ${countOf(scans, ["scan", "scans"])}…`,
    tooFew: "You need at least 2 scans from the tablet at this place to join.",
    tickMore: "Tick at least 2 scans you want to join.",
    merge: "Merge",
    failed: "Joining failed.",
    joined: "Scans joined into",
    replaced: "pieces in the cloud will be replaced at the next internet",
    title: "Scans on the map",
    intro:
      "Show or hide a scan. Hidden scans stay saved on the tablet – their # numbers are those of “My scans”.",
    none: "There are no scans on the map.",
    noneNext: "Older ones are in “My scans”.",
    details: "Scan details",
    show: "Show",
    join: "Join scans…",
    showAll: "Show all",
    hideAll: "Hide all",
    done: "Done",
    joinTitle: "Join scans",
    joinIntro:
      "Tick the scans that you want to join into one. The joined scan keeps the number of the oldest and all the sonar, and is shown on the map.",
    joinTicked: "Join ticked",
    back: "Back",
    // The plural is fixed because joining needs at least two scans, as `tooFew` says; 3 gives
    // "Merge 3 scans into one?".
    joinAsk: (scans: number) =>
      `Merge ${scans} scans into one?\n\nThe joined scan keeps the number of the oldest and all the sonar. Pieces that are already in the cloud are replaced there.`,
    noPoints: "The scan has no usable points.",
    pointsOnMap: "Points on the map:",
    // All three are plain numbers, so the compiler can't notice swapped arguments. 4, 2 and 15
    // give "GPS 4 · spikes 2 · standing still without sonar 15".
    dropped: (gps: number, spikes: number, idle: number) =>
      `Points left out: GPS ${gps} · spikes ${spikes} · standing still without sonar ${idle}`,
    from: "From:",
    to: "To:",
    // `minutes` is shown as passed, without rounding. The limit of 30 s is only wording here and
    // has to match the way `pauses` is counted.
    duration: (minutes: number, pauses: number) => `Duration: ${minutes} min · pauses over 30 s: ${pauses}`,
    depth: "Depth:",
    position: "Position:",
    fromFirst: "km from the first scan",
    shown: "Shown:",
    sonar: "sonar:",
    yes: "yes",
    no: "no",
    key: "Key:",
  },
};
