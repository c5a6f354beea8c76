import { expect, test } from "vitest";
import { overrides } from "../../biome.json";

const sources = Object.entries(
  import.meta.glob<string>(["../*/**/*.ts", "!**/*.test.ts"], {
    query: "?raw",
    import: "default",
    eager: true,
  }),
);

/** The linter forbids each folder the imports from those above it, but doesn't see which texts are read. */
test("no folder reads the texts of a folder above it", () => {
  const strays = overrides.flatMap(({ includes, linter }) => {
    const folders = new RegExp(`^../(${includes[0].match(/\w+/g)!.slice(1).join("|")})/`);
    const [{ group }] = linter.rules.style.noRestrictedImports.options.patterns;
    const above = new RegExp(`\\btexts\\.(${group[0].match(/\w+/g)!.join("|")})\\b`);
    return sources.filter(([file, source]) => folders.test(file) && above.test(source)).map(([file]) => file);
  });
  expect(strays).toEqual([]);
});
