/**
 * Requests to the operator's service. Its addresses are relative (`api?a=…`, `token?a=…`); inside the native shell the
 * page start routes them to the service and signs them, so that callers need not know where they run.
 */

/** The service refused a request. */
export class ServiceError extends Error {
  constructor(
    readonly status: number,
    /** The service's own words for the user, to be shown as text; empty when it sent none. */
    readonly text: string,
  ) {
    super(text || `The service answered ${status}.`);
  }
}

/** The answer's JSON. Fails with a `ServiceError` after a refusal, with another error when nothing readable came. */
export async function getJson(address: string, options?: RequestInit): Promise<unknown> {
  const answer = await fetch(address, options);
  if (!answer.ok) throw await refusal(answer);
  return answer.json();
}

/** Posts `body`; gives the answer's JSON, null when the service had nothing to say. Fails like `getJson`. */
export async function postJson(address: string, body: unknown, options?: RequestInit): Promise<unknown> {
  const answer = await fetch(address, {
    ...options,
    method: "POST",
    headers: { "Content-Type": "application/json", ...sessionHeaders() },
    body: JSON.stringify(body),
  });
  if (!answer.ok) throw await refusal(answer);
  return answer.json().catch(() => null);
}

/** An upload has made no progress for longer than allowed. */
export class Standstill extends Error {}

export interface Sending {
  /** After this many ms without progress the upload may be given up. */
  patience: number;
  /**
   * Asked before the upload is given up: can the service be reached? Sent data may wait in the network's buffers for minutes, and
   * the browser reports no progress from there.
   */
  isAlive: () => Promise<boolean>;
  /** Called with the share that has been sent, from 0 to 1. */
  tell?: (share: number) => void;
}

/** By this time without progress, in ms, the service has closed the connection; the browser may not have noticed. */
const LONGEST_SILENCE = 10 * 60_000;

/**
 * Posts a large file. The browser reads it while it sends: reading it first would block the page for seconds. There is no time
 * limit as long as there is progress. Gives the answer whatever its status, and fails when none came. `fetch` can't report the
 * progress of an upload.
 */
export function postFile(
  address: string,
  file: Blob,
  headers: Record<string, string>,
  { patience, isAlive, tell }: Sending,
): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    let timer = 0;
    let silence = 0;
    const wait = () => {
      timer = window.setTimeout(async () => {
        silence += patience;
        const own = timer;
        const goesOn = silence < LONGEST_SILENCE && (await isAlive());
        // There was progress meanwhile, or the request has ended.
        if (own !== timer) return;
        if (goesOn) return wait();
        reject(new Standstill());
        request.abort();
      }, patience);
    };
    const moved = () => {
      clearTimeout(timer);
      silence = 0;
      wait();
    };
    request.upload.onprogress = ({ loaded, total }) => {
      moved();
      tell?.(loaded / total);
    };
    request.onprogress = moved;
    request.onload = () => resolve(new Response(request.responseText || null, { status: request.status }));
    request.onerror = () => reject(new Error(`No answer: ${address}`));
    request.onloadend = () => {
      clearTimeout(timer);
      timer = 0;
    };
    wait();
    request.open("POST", address);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.send(file);
  });
}

/**
 * Downloads a large file as a blob, which the browser may keep outside of the page's memory: reading it into the page would block
 * that for seconds for each hundred megabytes. Gives the answer whatever its status; fails when none came, and with the signal's
 * reason.
 */
export function getFile(
  address: string,
  signal: AbortSignal,
  tell: (received: number, total: number) => void,
): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.responseType = "blob";
    request.onprogress = ({ loaded, total }) => tell(loaded, total);
    request.onload = () => {
      const { response: file, status } = request;
      resolve(new Response(file.size ? file : null, { status }));
    };
    request.onerror = () => reject(new Error(`No answer: ${address}`));
    const end = () => {
      reject(signal.reason);
      request.abort();
    };
    if (signal.aborted) return end();
    signal.addEventListener("abort", end, { once: true });
    request.open("GET", address);
    request.send();
  });
}

export async function refusal(answer: Response): Promise<ServiceError> {
  const said = await answer.json().catch(() => null);
  return new ServiceError(answer.status, typeof said?.error === "string" ? said.error : "");
}

/** The headers of every post while the page has a session, even when the session's token is empty. */
export function sessionHeaders(): Record<string, string> {
  if (!window.QLM_SRV) return {};
  const { csrf, token } = window.QLM_SRV;
  return { "X-CSRF-Token": csrf, ...(token && { "X-QLM-Token": token }) };
}

/** Whether an address belongs to the service. Request objects and full addresses never do. */
export const isRouted = (address: unknown): address is string =>
  typeof address === "string" && /^(api|token)(\?|$)/.test(address);

/**
 * `request` with a time limit for the head of the answer; reading the body may take longer. A caller that passes its own signal
 * sets its own limit.
 */
export function withTimeLimit(request: typeof fetch, limit: number): typeof fetch {
  return async (address, options) => {
    if (options?.signal) return request(address, options);
    const control = new AbortController();
    const timer = setTimeout(() => control.abort(), limit);
    const signal = address instanceof Request ? eitherOf(address.signal, control.signal) : control.signal;
    try {
      return await request(address, { ...options, signal });
    } finally {
      clearTimeout(timer);
    }
  };
}

/** Aborts with the first of both signals. Many iPads are too old for `AbortSignal.any`. */
export function eitherOf(...signals: [AbortSignal, AbortSignal]): AbortSignal {
  const control = new AbortController();
  for (const signal of signals) {
    const follow = () => control.abort(signal.reason);
    if (signal.aborted) follow();
    else signal.addEventListener("abort", follow, { signal: control.signal });
  }
  return control.signal;
}
