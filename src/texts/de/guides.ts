import type { Texts } from "..";

export const guides: Texts["guides"] = {
  back: "Back",
  next: "Next",
  end: "End",
  done: "Done",
};
