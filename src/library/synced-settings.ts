/** The stored settings that travel with the account: all of the app's keys but those that belong to this device. */

import { asRecord, isRecord, readText, SPARE, storedKeys } from "../base/store";

/** These keys are neither sent nor taken over: an older version may have put them into the account. */
const STAYING = new Set(
  [
    // The sign-in and the consent of this device, and what it still has to tell the service.
    ...["token", "user", "owner", "consent", "consent-q", "srvdel", "upq", "upd"],
    // They travel in fields of their own, with their marks and the record of what was agreed.
    ...["pins", "swim", "pd", "swim-pd", "sync-base", "sync-sent"],
    // The language is chosen for each device.
    "lang",
    // Files, maps, views and recordings of this device.
    ...[
      "mapdl",
      "mapfull",
      "last",
      "scanpos",
      "bk",
      "srvlist",
      "shrlist",
      "mtrip",
      "merge1",
      "echo-fix1",
      "vn",
      "voice-log",
      // What is practised with a simulated boat.
      "mission-sim",
      "lastmis-sim",
      // Where the boat of this device is on its way.
      "way",
    ],
    // Left over from older versions.
    ...["fd", "fd-seen", "echo-mine", "echo-dp", "held", "way-sim", "ui-new", "reading", "toolarge"],
  ].map((name) => `qlm-${name}`),
);

const travels = (key: string) => key.startsWith("qlm-") && !STAYING.has(key) && !key.startsWith(SPARE);

export type Settings = Record<string, string>;

export const collectSyncedSettings = (): Settings =>
  Object.fromEntries(
    storedKeys()
      .filter(travels)
      .map((key) => [key, readText(key) ?? ""]),
  );

/** The account's settings; null when it has none. */
export function readSyncedSettings(value: unknown): Settings | null {
  if (!isRecord(value)) return null;
  const settings = Object.entries(value).filter(
    (entry): entry is [string, string] => typeof entry[1] === "string" && travels(entry[0]),
  );
  return Object.fromEntries(settings.filter(([key, text]) => key !== "qlm-echo-sm" || !isAllZero(text)));
}

/** An older version wrote three zeros by mistake. */
function isAllZero(text: string): boolean {
  try {
    const record = asRecord(JSON.parse(text));
    return record !== null && ["t", "v", "s"].every((name) => Number(record[name]) === 0);
  } catch {
    return false;
  }
}
