/*
 * Runs the date functions for several device languages and compares the results with the exact
 * text expected. Each row loads the modules anew, then writes one moment directly, the same moment
 * from a file name, and twelve digits that are no date.
 */
import { afterEach, expect, test, vi } from "vitest";
import { cs } from "../texts/cs";
import { en } from "../texts/en";

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["British", en, ["en-GB", "en"], "07/05/2024 18:30"],
  ["American", en, ["en-US", "en"], "5/7/2024 06:30 PM"],
  ["Slovak, read in English", en, ["sk-SK", "en-US"], "07/05/2024 18:30"],
  ["German, read in Czech", cs, ["de-DE"], "7. 5. 2024 18:30"],
])(
  "a %s device has its own way with dates, also with those of files",
  async (_, table, languages, written) => {
    // The formats are kept from their first use, so without this a later row would still write as
    // the first device did.
    vi.resetModules();
    vi.stubGlobal("navigator", { languages });
    (await import("../texts")).useTexts(table);
    const { asWrittenHere, dateFromFileName, fmtDateTime } = await import("./moments");
    expect(fmtDateTime(new Date(2024, 4, 7, 18, 30).getTime())).toBe(written);
    const base = `#3 · ${dateFromFileName({ name: "scan_data_202405071830.csv" })} · sonar`;
    expect(asWrittenHere(base)).toBe(`#3 · ${written} · sonar`);
    expect(asWrittenHere(dateFromFileName({ name: "999999999999" }))).toBe("99. 99. 9999 99:99");
  },
);
