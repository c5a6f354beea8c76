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

/**
 * The chunks of a request's body. When there are too many bytes the rest is read and dropped, so that the sender
 * gets to see the answer instead of a broken connection.
 */
export async function* chunksOf(request: FastifyRequest, limit: number): AsyncGenerator<Buffer> {
  const body = request.raw;
  if (Number(request.headers["content-length"]) > limit) throw new Refusal(413, "tooLarge");
  let size = 0;
  const chunks: AsyncIterableIterator<Buffer> = body.iterator({ destroyOnReturn: false });
  for await (const chunk of chunks) {
    size += chunk.length;
    if (size > limit) {
      body.resume();
      throw new Refusal(413, "tooLarge");
    }
    yield chunk;
  }
}

export async function readBody(request: FastifyRequest, limit: number): Promise<string> {
  const chunks: Buffer[] = [];
  for await (const chunk of chunksOf(request, limit)) chunks.push(chunk);
  return Buffer.concat(chunks).toString("utf8");
}

export async function readRecord(request: FastifyRequest, limit: number): Promise<Record<string, unknown>> {
  return parseRecord(await readBody(request, limit));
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

/** A text of at most `length` characters; anything else is a malformed request. */
export function textOf(value: unknown, length: number): string {
  if (typeof value !== "string" || value.length > length) throw malformed();
  return value;
}

/** Numbers may arrive as text; an empty or missing one is null. */
export function numberOf(value: unknown): number | null {
  if (value === undefined || value === null || value === "") return null;
  const number = typeof value === "string" || typeof value === "number" ? Number(value) : Number.NaN;
  if (!Number.isFinite(number)) throw malformed();
  return number;
}
