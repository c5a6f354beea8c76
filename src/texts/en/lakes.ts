export const lakes = {
  title: "Lakes",
  intro:
    "Fishing places within 1.5 km are grouped under one lake. Each has its own points, scans, no-go areas and boat home.",
  none: "No lake yet – they are created from your sessions.",
  /** With the lake's number, until it has a name. */
  lake: "Lake",
  sessions: (n: number) => `${n} sessions`,
  away: (distance: string) => `${distance} away`,
  open: "Open",
  rename: "Rename",
  close: "Close",
  nameAsk: "Lake name:",
  onMap: {
    hidden: "hidden",
    joining: (scans: number) => `Joining ${scans} skeny…`,
    tooFew: "You need at least 2 scans from the tablet at this place to join.",
    tickMore: "Tick at least 2 scans you want to join.",
    merge: "Merge",
    failed: "Joining failed.",
    joined: "Scans joined into",
    replaced: "pieces in the cloud will be replaced at the next internet",
  },
};
