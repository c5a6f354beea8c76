export const base = {
  compass: ["N", "NE", "E", "SE", "S", "SW", "W", "NW"],
  /** `span` is a time with its unit. */
  ago: (span: string) => `${span} ago`,
};
