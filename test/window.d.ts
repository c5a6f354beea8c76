/*
 * Adds the members of Handles to the global Window type.
 */
import type { Handles } from "../src/start/handles";

declare global {
  interface Window extends Handles {}
}
