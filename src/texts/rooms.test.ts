import { expect, test } from "vitest";
import { overrides } from "../../biome.json";

const sources = Object.entries(
  import.meta.glob<string>(["../*/**/*.ts", "!**/*.test.ts"], {
    query: "?raw",
    import: "default",
    eager: true,
  }),
);

/** The linter knows for each room what lies above it, but sees only what is imported. */
test("no room reads the texts of a room above it", () => {
  const strays = overrides.flatMap(({ includes, linter }) => {
    const rooms = new RegExp(`^../(${includes[0].match(/\w+/g)!.slice(1).join("|")})/`);
    const [{ group }] = linter.rules.style.noRestrictedImports.options.patterns;
    const above = new RegExp(`\\btexts\\.(${group[0].match(/\w+/g)!.join("|")})\\b`);
    return sources.filter(([file, source]) => rooms.test(file) && above.test(source)).map(([file]) => file);
  });
  expect(strays).toEqual([]);
});
