import { afterAll } from "vitest";
import { useTexts } from "../src/texts";
import { en } from "../src/texts/en";

useTexts(en);

/** Messages that wait to be read would go on waiting after the last test, when there is no page any more. */
afterAll(() => {
  if (typeof document !== "undefined") document.getElementById("notices")?.remove();
});
