/**
 * Short English labels for stepping through a guide and finishing it.
 */
export const guides = {
  back: "Back",
  next: "Next",
  end: "End",
  done: "Done",
};
