export const places = {
  boat: "boat",
  fromHere: "from here",
  spot: "Spot",
};
