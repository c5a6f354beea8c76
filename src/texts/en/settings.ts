export const settings = {
  themeButton: "Light / dark mode",
  /** The theme buttons name the look that the next press brings. */
  toLight: "Light mode (for sunshine)",
  toNight: "Red night mode",
  toDark: "Dark mode",
  typeLimits: "Bottom type limits",
  typeFixed: "fixed (second echo)",
  typeByMap: "by this map",
};
