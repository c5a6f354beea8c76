/** A service on a folder of its own, for tests. */

import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { FastifyInstance, InjectOptions } from "fastify";
import { addAccount } from "./accounts";
import { buildApp } from "./app";
import { readSettings, type Settings } from "./settings";
import { openStore, type Store } from "./store";

export interface TestService {
  app: FastifyInstance;
  store: Store;
  folder: string;
  /** Makes an account and signs it in. */
  visitor(name: string, rights?: { approved?: boolean; admin?: boolean }): Promise<Visitor>;
  close(): Promise<void>;
}

export interface Visitor {
  id: number;
  token: string;
  cookie: string;
  get(address: string): ReturnType<typeof send>;
  post(address: string, body?: unknown): ReturnType<typeof send>;
}

export const PASSWORD = "correct horse";

export async function testService(changes: Partial<Settings> = {}): Promise<TestService> {
  const folder = mkdtempSync(join(tmpdir(), "service-"));
  const pages = join(folder, "dist");
  mkdirSync(join(pages, "assets"), { recursive: true });
  for (const name of ["index", "sk", "en", "cs", "hu", "de"]) {
    writeFileSync(
      join(pages, `${name}.html`),
      `<html><head><script src="a.js"></script></head>${name}</html>`,
    );
  }
  writeFileSync(join(pages, "offline.js"), "// worker");
  writeFileSync(join(pages, "assets/en-1.js"), "let depth = 0;\n".repeat(200));

  const store = openStore(join(folder, "data"));
  const app = buildApp(store, { ...readSettings({}), pages, ...changes });
  return {
    app,
    store,
    folder,
    async visitor(name, rights = {}) {
      const email = `${name}@lake.example`;
      const account = await addAccount(store, { email, name, password: PASSWORD, ...rights });
      const answer = await send(app, { url: "/token?a=login", payload: { email, password: PASSWORD } });
      const { token } = answer.json();
      const asVisitor = (options: InjectOptions) =>
        send(app, { ...options, headers: { "x-qlm-token": token } });
      return {
        id: account?.id ?? 0,
        token,
        cookie: String(answer.headers["set-cookie"]).split(";")[0],
        get: (url) => asVisitor({ method: "GET", url }),
        post: (url, body) => asVisitor({ url, payload: body as InjectOptions["payload"] }),
      };
    },
    async close() {
      await app.close();
      store.db.close();
      rmSync(folder, { recursive: true });
    },
  };
}

export const send = (app: FastifyInstance, options: InjectOptions) =>
  app.inject({ method: "POST", ...options });
