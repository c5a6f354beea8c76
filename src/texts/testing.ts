/** For the tests of the tables. */

/** Every text of a table; where one waits for a number or a name, a figure stands for it. */
export function textsIn(table: unknown): string[] {
  if (typeof table === "string") return [table];
  if (typeof table === "function") return [String(table("7", "7", "7", "7"))];
  return Object.values(table ?? {}).flatMap(textsIn);
}
