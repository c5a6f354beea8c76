export const manual = {
  notLoaded: "The guide could not be loaded. Try again with internet.",
};
