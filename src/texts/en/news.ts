export const news = {
  title: "What's new",
  notLoaded: "The news could not be loaded. Try again with internet.",
};
