/** A mobile line between a browser and the service: it can fall silent in the middle of an answer, be cut, or lie. */

import { createServer, request, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { setTimeout as wait } from "node:timers/promises";

/** An answer that replaces the service's, and may be cached for a year. */
export interface Lie {
  about: RegExp;
  status?: number;
  type?: string;
  body: string | ((truth: Buffer) => Buffer);
}

export interface Line {
  /** The address under which the browser reaches the service. */
  address: string;
  /** The service behind it; null: it is cut. */
  to: string | null;
  /** Answers to these requests get stuck on the way. */
  silent: RegExp | null;
  lie: Lie | null;
  /** What has been asked for, in order. */
  asked: string[];
  close(): Promise<void>;
}

export async function layLine(to: string): Promise<Line> {
  const server = createServer((asking, answer) => {
    const { url = "/", method, headers } = asking;
    line.asked.push(url);
    if (!line.to) {
      answer.destroy();
      return;
    }
    const lie = line.lie?.about.test(url) ? line.lie : null;
    // A lie may be made from the service's answer, which must then be whole and uncompressed.
    if (lie) for (const name of ["accept-encoding", "if-none-match"]) delete headers[name];
    const onward = request(new URL(url, line.to), { method, headers }, async (given) => {
      if (!(await speaks(url, answer))) return;
      if (lie) {
        const { type = given.headers["content-type"], status = 200, body } = lie;
        const truth = Buffer.concat(await given.toArray());
        answer.writeHead(status, { "content-type": type, "cache-control": "max-age=31536000, immutable" });
        answer.end(typeof body === "string" ? body : body(truth));
        return;
      }
      answer.writeHead(given.statusCode ?? 502, given.headers);
      for await (const part of given) {
        if (!(await speaks(url, answer))) return;
        answer.write(part);
      }
      answer.end();
    });
    onward.on("error", () => answer.destroy());
    asking.pipe(onward);
  });

  /** Waits while the line is silent; false when the answer has no way left. */
  async function speaks(url: string, answer: ServerResponse): Promise<boolean> {
    while (line.to && line.silent?.test(url) && !answer.destroyed) await wait(20);
    if (!line.to) answer.destroy();
    return !answer.destroyed;
  }

  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const line: Line = {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    to,
    silent: null,
    lie: null,
    asked: [],
    async close() {
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
  return line;
}
