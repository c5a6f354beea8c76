/** Compresses answers for browsers that can unpack them. */

import { promisify } from "node:util";
import { gzip } from "node:zlib";
import type { FastifyReply, FastifyRequest } from "fastify";

/** Anything shorter fits into one packet as it is. */
export const WORTH_IT = 1000;

export const compress = promisify(gzip);

export const takesGzip = ({ headers }: FastifyRequest) => /\bgzip\b/.test(headers["accept-encoding"] ?? "");

/** Compresses texts, but no scans: a year of spots and the list of scans come with each start, over a weak signal. */
export async function compressText(request: FastifyRequest, reply: FastifyReply, answer: unknown) {
  if (typeof answer !== "string" || answer.length < WORTH_IT || !takesGzip(request)) return answer;
  reply.header("Content-Encoding", "gzip");
  return compress(answer);
}
