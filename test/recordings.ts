/** Recordings of the boat, as the tablet keeps them. */

import type { Page } from "playwright-core";
import { sampleSurvey } from "../sample/survey";

export interface Recording {
  key: string;
  name: string;
  end: number;
  depths: string;
  sonar: string;
}

interface RecordingOptions {
  minutes?: number;
  simulated?: boolean;
  /** Where the boat was. */
  lake?: readonly [latitude: number, longitude: number];
}

/** What the boat, or its simulator, recorded from this moment on. */
export function recording(
  start: number,
  { minutes = 3, simulated = false, lake }: RecordingOptions = {},
): Recording {
  const { bathymetry, sonar } = sampleSurvey({ minutes, start, lake });
  const decoder = new TextDecoder();
  const [, ...rows] = decoder.decode(bathymetry).trim().split("\n");
  const located = rows.filter((row) => !row.startsWith("0,"));
  return {
    key: `live:${start}`,
    name: `${simulated ? "sim" : "live"}_${new Date(start).toISOString().slice(0, 16).replace(/[T:]/g, "-")}.csv`,
    end: start + minutes * 60_000,
    depths: ["latitude,longtitude,depth,temperature,time", ...located].join("\n"),
    sonar: decoder.decode(sonar),
  };
}

/** Two minutes in the morning of a day in May 2026. */
export const recordingInMay = (day: number, lake: RecordingOptions["lake"]): Recording => ({
  ...recording(Date.UTC(2026, 4, day, 5), { minutes: 2, lake }),
  sonar: "",
});

/** The day of each such scan on the map, with a minus for the hidden ones. */
export const daysInMay = (page: Page) =>
  page.locator("#scans .scanrow").evaluateAll((rows) =>
    rows.map((row) => {
      const shown = row.querySelector("input")!.checked;
      const [, day] = /(\d+)(?:\/0?5\/|\. 5\. )2026/.exec(row.textContent ?? "") ?? [];
      return (shown ? 1 : -1) * Number(day);
    }),
  );

/** Puts them into the tablet's store. The app has done its one-time joining of old recordings. */
export const keep = (page: Page, recordings: Recording[]) =>
  page.evaluate(async (recordings) => {
    localStorage.setItem("qlm-merge1", "1");
    const opening = indexedDB.open("qlm-skeny", 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore("zip");
    await new Promise((resolve) => opening.addEventListener("success", resolve));
    const saving = opening.result.transaction("zip", "readwrite");
    for (const { key, name, end, depths, sonar } of recordings) {
      saving.objectStore("zip").put(new File([depths], name, { lastModified: end }), key);
      if (sonar) saving.objectStore("zip").put(new File([sonar], "sonar.csv"), `son:${key}`);
    }
    await new Promise((resolve) => saving.addEventListener("complete", resolve));
    opening.result.close();
  }, recordings);
