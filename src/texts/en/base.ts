export const base = {
  compass: ["N", "NE", "E", "SE", "S", "SW", "W", "NW"],
};
