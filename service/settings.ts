/** The service's settings: read from the environment, with defaults that just work. */

import { resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { isEmail } from "./accounts";

/** The repository: the built service lies one folder below it, as these sources do. */
const ROOT = fileURLToPath(new URL("..", import.meta.url));
const MEGABYTE = 1024 * 1024;

export interface Limits {
  /** Bytes of one scan file. */
  upload: number;
  /** Bytes of an account's pins and settings. */
  state: number;
  /** Bytes of any other request. */
  body: number;
  /** Bytes of all scans of an account. */
  quota: number;
}

export interface Settings {
  host: string;
  port: number;
  /** The folder that holds all data of the service. */
  data: string;
  /** The folder of the built app. */
  pages: string;
  /** The stand-in for the tablet shell, when the pages shall run in it. */
  shellScript: string | null;
  /** Who builds the app on this machine sees each change at once, and not once the offline worker has it. */
  showsNewest: boolean;
  /** The scan of the test mode; without it there is a sample lake. */
  testZip: string | null;
  /** Visitors without an account are guests: they don't get the map. */
  operator: boolean;
  /** E-mail of the administrator that the first start makes. */
  administrator: string;
  /** Origins of tablet shells that may call the service from their own pages. */
  shellOrigins: string[];
  /** A proxy in front of the service tells the visitor's address and protocol. */
  behindProxy: boolean;
  limits: Limits;
}

export function readSettings(env: Record<string, string | undefined>): Settings {
  return {
    host: env.HOST || "127.0.0.1",
    port: wholeNumber(env, "PORT", 8080),
    data: resolve(ROOT, env.DATA || "data"),
    pages: resolve(ROOT, env.PAGES || "dist"),
    shellScript: env.SHELL_STANDIN === "1" ? resolve(ROOT, "build/shell.js") : null,
    showsNewest: env.SHOW_NEWEST === "1",
    testZip: env.TEST_ZIP ? resolve(ROOT, env.TEST_ZIP) : null,
    operator: env.OPERATOR === "1",
    administrator: emailIn(env, "ADMIN", "admin@localhost"),
    shellOrigins: (env.SHELL_ORIGINS ?? "").split(/[\s,]+/).filter(Boolean),
    behindProxy: env.BEHIND_PROXY === "1",
    limits: {
      upload: wholeNumber(env, "UPLOAD_MB", 200) * MEGABYTE,
      state: wholeNumber(env, "STATE_MB", 10) * MEGABYTE,
      body: 64 * 1024,
      quota: wholeNumber(env, "QUOTA_MB", 10_000) * MEGABYTE,
    },
  };
}

function emailIn(env: Record<string, string | undefined>, name: string, otherwise: string): string {
  const text = env[name] || otherwise;
  if (!isEmail(text)) throw new Error(`The setting ${name} must be an e-mail address, not "${text}".`);
  return text;
}

function wholeNumber(env: Record<string, string | undefined>, name: string, otherwise: number): number {
  const text = env[name];
  if (!text) return otherwise;
  if (!/^\d{1,9}$/.test(text)) throw new Error(`The setting ${name} must be a whole number, not "${text}".`);
  return Number(text);
}
