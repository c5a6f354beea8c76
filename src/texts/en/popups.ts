export const popups = {
  outside: "outside the measured area",
  fromSwim: "from the swim:",
  fromTablet: "from tablet",
  close: "Close",
};
