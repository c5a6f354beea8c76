/** For the tests of the tables. */

/** Every text of a table. Functions that expect a number or a name get the figure 7. */
export function textsIn(table: unknown): string[] {
  if (typeof table === "string") return [table];
  if (typeof table === "function") return [String(table("7", "7", "7", "7"))];
  return Object.values(table ?? {}).flatMap(textsIn);
}
