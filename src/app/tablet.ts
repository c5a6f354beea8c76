/**
 * Where the tablet is: the one record of it, kept by the one watch of the browser's position service. The watch begins when the
 * position is first needed, and rests while the page is hidden.
 */

import { ageOf } from "../base/clock";
import type { LatLon } from "../base/geo";
import { news } from "../base/operation";

export interface TabletFix extends LatLon {
  /** In metres. */
  acc?: number;
  /** When it came, epoch ms. */
  t?: number;
}

/** A tablet that has slept for longer may have been carried to another water, in ms. */
const LONG_SLEEP = 10 * 60_000;
/** The first fix may be this old, in ms. */
const OLDEST = 5000;
/** Some devices report nothing more while they lie still: after this many ms the watch is restarted. */
const ASKED_ANEW = 30_000;

export const Tablet = {
  /** The last fix, good or poor; null while there is none. */
  fix: null as TabletFix | null,
  /** Why no further fix will come: the user has refused it, or the device can't tell. Null while one may come. */
  trouble: null as "refused" | "unavailable" | null,

  /** The age of the fix in ms; infinite without one, and when the clock was set back since. */
  age(): number {
    if (!Tablet.fix) return Number.POSITIVE_INFINITY;
    const { t } = Tablet.fix;
    return t === undefined ? 0 : ageOf(t);
  },
};

/** The tablet was found, has moved, or can't be found. */
export const tabletNews = news();

let isNeeded = false;
let watch: number | null = null;
/** Resolves the promises of `findTablet`. */
let waiting: (() => void)[] = [];

/** Starts the watch. A user who has refused it is asked again. */
export function followTablet(): void {
  if (!isNeeded) {
    document.addEventListener("visibilitychange", followWhileSeen);
    setInterval(askAnew, ASKED_ANEW);
  }
  isNeeded = true;
  beginWatch();
}

/** The fix, or the first one that comes within `limit` ms; null when none does. */
export async function findTablet(limit: number): Promise<TabletFix | null> {
  if (!Tablet.fix && !Tablet.trouble) {
    await new Promise<void>((resolve) => {
      waiting.push(resolve);
      setTimeout(resolve, limit);
    });
  }
  return Tablet.fix;
}

function followWhileSeen(): void {
  if (document.hidden) {
    endWatch();
    return;
  }
  if (Tablet.age() > LONG_SLEEP) Tablet.fix = null;
  beginWatch();
}

function askAnew(): void {
  if (watch === null || !Tablet.fix || Tablet.age() < ASKED_ANEW) return;
  endWatch();
  beginWatch();
}

function beginWatch(): void {
  if (watch !== null || document.hidden) return;
  if (!navigator.geolocation) {
    tell("unavailable");
    return;
  }
  watch = navigator.geolocation.watchPosition(
    ({ coords: { latitude, longitude, accuracy } }) => {
      Tablet.fix = { lat: latitude, lon: longitude, acc: accuracy, t: Date.now() };
      tell(null);
    },
    (error) => {
      console.info("position:", error.message);
      const isRefused = error.code === error.PERMISSION_DENIED;
      // After a refusal the browser has ended the watch; after other errors it goes on looking.
      if (isRefused) endWatch();
      tell(isRefused ? "refused" : "unavailable");
    },
    { enableHighAccuracy: true, maximumAge: OLDEST },
  );
}

function endWatch(): void {
  if (watch !== null) navigator.geolocation.clearWatch(watch);
  watch = null;
}

function tell(trouble: typeof Tablet.trouble): void {
  Tablet.trouble = trouble;
  const answers = waiting;
  waiting = [];
  for (const answer of answers) answer();
  tabletNews();
}
