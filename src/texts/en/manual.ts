export const manual = {
  title: "Guide – QLM Rize dur",
  noPicture: "The picture loads once the app has been opened with internet.",
  back: "← Back",
  next: "Next →",
  done: "Done",
};
