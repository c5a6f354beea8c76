// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from "vitest";
import { sharedSpotOf } from "../share/shared-spot";
import { QLM_PLACE } from "./spot-link";

// The stubbed `location` and settings are global and would otherwise leak into the next case.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

// The first two pages are public: the domain itself and one subdomain. The others fall back to the
// operator's address, for plain http, a port, two subdomain levels, and a foreign domain that
// merely ends in the same letters.
test.each([
  ["https://veldorka.example/qlm-rize-dur/en.html?test", "https://veldorka.example/qlm-rize-dur/"],
  ["https://app.veldorka.example/en.html", "https://app.veldorka.example/"],
  ["http://veldorka.example/en.html", "https://veldorka.example/qlm-rize-dur/"],
  ["https://veldorka.example:8080/en.html", "https://veldorka.example/qlm-rize-dur/"],
  ["https://a.b.veldorka.example/en.html", "https://veldorka.example/qlm-rize-dur/"],
  ["https://notveldorka.example/en.html", "https://veldorka.example/qlm-rize-dur/"],
])("from %s a friend is sent to %s", (page, base) => {
  vi.stubGlobal("location", new URL(page));
  expect(QLM_PLACE.base()).toBe(base);
});

// Only the host of the setting counts: the path `/terms/` shows up in neither result.
test("the operator may name the site by its whole address", () => {
  vi.stubEnv("VITE_LEGAL_SITE", "https://lake.example/terms/");
  vi.stubGlobal("location", new URL("https://lake.example/app/en.html"));
  expect(QLM_PLACE.base()).toBe("https://lake.example/app/");
  vi.stubGlobal("location", new URL("http://localhost:8080/en.html"));
  expect(QLM_PLACE.base()).toBe("https://lake.example/qlm-rize-dur/");
});

test("what goes into a link comes out of it", () => {
  const read = (...place: Parameters<typeof QLM_PLACE.url>) =>
    sharedSpotOf(new URL(QLM_PLACE.url(...place)).searchParams);
  // The longitude goes in as a string and comes back as a number. Quotes, ampersand and emoji must
  // survive the encoding.
  expect(read(48.1, "17.2", 'Deep & "soft" 🐟', "zaber")).toEqual({
    la: 48.1,
    lo: 17.2,
    name: 'Deep & "soft" 🐟',
    kind: "zaber",
  });
  // The 60th code unit is the first half of the emoji.
  expect(read(-90, 180, `${"a".repeat(59)}🐟`, "nothing")).toEqual({
    la: -90,
    lo: 180,
    name: "a".repeat(59),
    kind: "miesto",
  });
});

// In turn: the longitude is missing, the latitude is beyond 90, the longitude is beyond 180,
// neither is a number, and the longitude is empty, which `Number` alone would turn into 0.
test.each(["p=48", "p=91,17", "p=48,181", "p=x,y", "p=48,"])("%s is no position", (query) => {
  expect(sharedSpotOf(new URLSearchParams(query))).toBeNull();
});
