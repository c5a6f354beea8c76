export const pins = {
  card: "My spots",
  short: "Spots",
  fromCoordinates: "Point from coordinates",
  fromCoordinatesTip: "Point from coordinates (GPS)",
  noSwim:
    "Set your swim (tap the map → “My swim here”) and for every spot you will see distance, wraps and baiting direction.",
  castingDistance: "Casting distance",
};
