/** Downloads of whole scans, with their progress. */

import { megabytes, showLoading } from "../app/loading";
import { noticeSessionEnd } from "../app/session-end";
import { getFile } from "../base/http";

/** A download that brings nothing for this long has failed, in ms. */
export const LONGEST_SILENCE = 20_000;
/** The shortest time between two progress texts, in ms: the user can't read faster. */
const TOLD_EVERY = 300;

/** The user has cancelled the download. */
export class Cancelled extends Error {}

type Heard = (received: number, total: number) => void;

interface Transfer {
  answer: Promise<Response>;
  control: AbortController;
  followers: Set<Heard>;
}

/** Running downloads by address: the user may ask for a scan that the app is already downloading by itself. */
const underWay = new Map<string, Transfer>();

interface Download {
  signal?: AbortSignal;
  /** Shows the progress. By default the loading dialog does, with a button to cancel. */
  tell?: (text: string, fraction?: number, cancel?: () => void) => void;
}

/** An unsuccessful answer is returned as it came. */
export async function fetchWithProgress(
  address: string,
  label: string,
  { signal, tell = showLoading }: Download = {},
): Promise<Response> {
  const control = new AbortController();
  signal?.addEventListener("abort", () => control.abort());
  let silence = 0;
  let told = Number.NEGATIVE_INFINITY;
  const wait = () => {
    clearTimeout(silence);
    silence = window.setTimeout(() => control.abort(), LONGEST_SILENCE);
  };
  const cancel = () => control.abort(new Cancelled());
  const heard = (received: number, total: number) => {
    wait();
    if (performance.now() - told < TOLD_EVERY) return;
    told = performance.now();
    const of = total ? ` / ${megabytes(total)}` : "";
    tell(`${label} ${megabytes(received)}${of} MB`, total ? received / total : undefined, cancel);
  };
  heard(0, 0);
  try {
    const answer = await share(address, control.signal, heard);
    if (answer.status === 401) noticeSessionEnd();
    return answer;
  } finally {
    clearTimeout(silence);
  }
}

/** Joins a running download of the same file, or begins one. It is aborted when the last caller has left. */
function share(address: string, signal: AbortSignal, heard: Heard): Promise<Response> {
  const transfer = underWay.get(address) ?? begin(address);
  const { answer, control, followers } = transfer;
  followers.add(heard);
  return new Promise((resolve, reject) => {
    const leave = () => {
      reject(signal.reason);
      if (!followers.delete(heard) || followers.size) return;
      forget(address, transfer);
      control.abort();
    };
    signal.addEventListener("abort", leave, { once: true });
    // The last follower needs no copy of the response.
    answer.then((file) => followers.delete(heard) && resolve(followers.size ? file.clone() : file), reject);
  });
}

function begin(address: string): Transfer {
  const control = new AbortController();
  const followers = new Set<Heard>();
  const answer = getFile(address, control.signal, (...progress) => {
    for (const heard of followers) heard(...progress);
  });
  const transfer = { answer, control, followers };
  underWay.set(address, transfer);
  const end = () => forget(address, transfer);
  answer.then(end, end);
  return transfer;
}

function forget(address: string, transfer: Transfer): void {
  if (underWay.get(address) === transfer) underWay.delete(address);
}
