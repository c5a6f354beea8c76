export const base = {
  compass: ["N", "NE", "E", "SE", "S", "SW", "W", "NW"],
  /** Of a span of time with its unit. */
  ago: (span: string) => `${span} ago`,
};
