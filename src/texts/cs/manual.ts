import type { Texts } from "..";

export const manual: Texts["manual"] = {
  title: "Guide – QLM Rize dur",
  close: "Close",
  noPicture: "The picture loads once the app has been opened with internet.",
  back: "← Back",
  next: "Next →",
  done: "Done",
};
