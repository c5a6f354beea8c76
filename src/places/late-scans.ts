/**
 * The map of a place comes from what lies on this device. What the account and friends have beyond that is brought later,
 * while the angler uses the map: nothing covers it.
 */

import { app } from "../app/state";
import { toast } from "../app/toast";
import { type Arrival, bringAll, bringFirst, switchScans } from "./arrival";
import { askWhenFree, tellOlder } from "./ask-older";
import type { Candidate } from "./candidate";
import { addSonar } from "./depths-first";
import { tellProblems } from "./problems";
import { searching, tellSearch } from "./searches";
import { olderOf } from "./shown";
import type { Rest } from "./surroundings";

/** Before the next try, in ms: a download may break off over a weak line, and no event tells when it would succeed. */
const AGAIN_AFTER = 60_000;

interface LateScans extends Arrival, Rest {
  /** The user still has to choose among the older ones. */
  asksLater: boolean;
}

/** Brings the scans that are missing. That may take as long as the connection needs, and goes on once a lost one is back. */
export async function bringRest(late: LateScans, signal: AbortSignal, isAgain = false): Promise<void> {
  await searching(() => bringMissing(late, signal, isAgain)).catch(
    (error) => signal.aborted || console.warn("scans on their way:", error),
  );
  if (signal.aborted) return;
  void addSonar(signal);
  if (!late.cloud.isCut) return;
  await connection(signal);
  if (signal.aborted) return;
  late.cloud.askAgain();
  await bringRest(late, signal, true);
}

/** Settles when the connection is back, or may be, and when the signal aborts. */
const connection = (signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    const waiting = new AbortController();
    const goOn = () => {
      clearTimeout(timer);
      waiting.abort();
      resolve();
    };
    const timer = setTimeout(() => navigator.onLine && goOn(), AGAIN_AFTER);
    window.addEventListener("online", goOn, { signal: waiting.signal });
    signal.addEventListener("abort", goOn, { signal: waiting.signal });
  });

async function bringMissing(late: LateScans, signal: AbortSignal, isAgain: boolean): Promise<void> {
  let endNews = () => {};
  const tell = (text: string) => {
    endNews();
    // A user who has a map already doesn't wait for these scans.
    if (!app.scans.length) endNews = toast(text, Number.POSITIVE_INFINITY);
  };
  const endSearch = isAgain ? () => {} : tellSearch();
  const problems: string[] = [];
  try {
    const all = await late.findAll().finally(endSearch);
    signal.throwIfAborted();
    const chosen = late.asksLater ? await chooseOlder(late, all, signal) : 0;
    const bring = late.mode === "last" ? bringFirst : bringAll;
    const isWhole = await bring(late, all, { signal, tell, problems });
    if (isWhole && chosen) tellOlder(olderOf(all).length, late.chosen && chosen);
  } finally {
    endNews();
  }
  if (problems.length) tellProblems(problems);
}

/** The account's list has come: the user chooses among all older scans. Returns how many he wants to see. */
async function chooseOlder(late: LateScans, all: readonly Candidate[], signal: AbortSignal): Promise<number> {
  late.asksLater = false;
  const older = olderOf(all);
  if (!older.length) return 0;
  const ticked = await askWhenFree(older, signal);
  signal.throwIfAborted();
  // Null shows all, also scans that are only found later.
  late.chosen = ticked.size < older.length ? ticked : null;
  switchScans(older, ({ id }) => ticked.has(id));
  if (!ticked.size) tellOlder(older.length, 0);
  return ticked.size;
}
