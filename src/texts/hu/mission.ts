/*
 * Holds seven groups of mission texts, each an empty object.
 */
import type { Texts } from "..";

/**
 * Reading a group works, but a text looked up inside it is undefined.
 */
export const mission: Texts["mission"] = {
  plan: {},
  zones: {},
  editor: {},
  trip: {},
  home: {},
  commands: {},
  guard: {},
};
