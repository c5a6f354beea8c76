export const automap = {
  waiting: "Waiting for a position – connect the boat",
  centre: "Boat",
  northTip: "Rotate the map north up",
  depths: "Depths",
  hardness: "Hardness",
  lines: "Lines",
};
