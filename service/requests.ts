/** What the answers to requests have in common: refusals, the reading of bodies, and the shape of an action. */

import type { FastifyReply, FastifyRequest } from "fastify";
import type { Account } from "./accounts";
import type { ErrorText } from "./texts";

/** A request that isn't granted; the visitor gets the text in their language. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly text: ErrorText,
  ) {
    super(text);
  }
}

export const malformed = () => new Refusal(400, "malformed");
export const unknown = () => new Refusal(404, "unknown");

export interface Call {
  account: Account;
  query: Record<string, unknown>;
  request: FastifyRequest;
  reply: FastifyReply;
}

/** One request of the service: who may send it, and what answers it. */
export interface Action {
  who: "signed in" | "approved";
  run(call: Call): unknown;
}

/** Actions by method and name, as in "GET list". */
export type Actions = Record<string, Action>;

/** A body may arrive slowly, but a sender from which nothing comes for this long is cut off, in milliseconds. */
const LONGEST_SILENCE = 30_000;

/** The chunks of a request's body, up to the limit. */
export async function* chunksOf({ headers, raw }: FastifyRequest, limit: number): AsyncGenerator<Buffer> {
  if (Number(headers["content-length"]) > limit) throw new Refusal(413, "tooLarge");
  let size = 0;
  const waitForMore = () => setTimeout(() => raw.destroy(), LONGEST_SILENCE);
  let silence = waitForMore();
  try {
    const chunks: AsyncIterableIterator<Buffer> = raw.iterator({ destroyOnReturn: false });
    for await (const chunk of chunks) {
      clearTimeout(silence);
      size += chunk.length;
      if (size > limit) throw new Refusal(413, "tooLarge");
      yield chunk;
      silence = waitForMore();
    }
  } finally {
    clearTimeout(silence);
  }
}

/** How long the rest of a refused body may still arrive, in milliseconds. */
const REST_TIME = 2000;

/**
 * Browsers read the answer once they have sent the whole body, or when the connection ends. So the rest of a refused body
 * is received and dropped, and a slow connection is closed after a while: by then the answer has arrived.
 */
export function dropRest({ raw }: FastifyRequest): void {
  if (raw.complete) return;
  raw.resume();
  setTimeout(() => {
    if (!raw.complete) raw.destroy();
  }, REST_TIME).unref();
}

/** Reads a body as text, for a sender: an account, or the address of somebody who isn't signed in. */
export type ReadBody = (request: FastifyRequest, sender: number | string) => Promise<string>;

/** A sender may have this many of the largest bodies in memory at once, or any number of small ones. */
const LARGEST_AT_ONCE = 4;

export function bodyReader(limit: number): ReadBody {
  const held = new Map<number | string, number>();
  return async (request, sender) => {
    const chunks: Buffer[] = [];
    let size = 0;
    try {
      for await (const chunk of chunksOf(request, limit)) {
        const together = (held.get(sender) ?? 0) + chunk.length;
        if (together > LARGEST_AT_ONCE * limit) throw new Refusal(429, "busy");
        held.set(sender, together);
        size += chunk.length;
        chunks.push(chunk);
      }
      return Buffer.concat(chunks).toString("utf8");
    } finally {
      const others = (held.get(sender) ?? 0) - size;
      if (others) held.set(sender, others);
      else held.delete(sender);
    }
  };
}

export function parseRecord(text: string): Record<string, unknown> {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    throw malformed();
  }
  if (!isRecord(value)) throw malformed();
  return value;
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** A text of at most `length` characters, without a zero, at which the database would cut it off. */
export function textOf(value: unknown, length: number): string {
  if (typeof value !== "string" || value.length > length || value.includes("\0")) throw malformed();
  return value;
}

/** Numbers may arrive as text; an empty or missing one is null. */
export function numberOf(value: unknown): number | null {
  if (value === undefined || value === null || value === "") return null;
  const number = typeof value === "string" || typeof value === "number" ? Number(value) : Number.NaN;
  if (!Number.isFinite(number)) throw malformed();
  return number;
}
