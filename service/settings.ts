/** The service's settings: read from the environment, with defaults that just work. */

import { statSync } from "node:fs";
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
  /** The same, until the account is approved. */
  waitingState: number;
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
  /** For developers: a change of the app shows at the first reload, and not only once the offline worker has fetched it. */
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

export function readSettings(env: Environment): Settings {
  return {
    host: env.HOST || "127.0.0.1",
    port: wholeNumber(env, "PORT", 8080, 65_535),
    data: resolve(ROOT, env.DATA || "data"),
    pages: resolve(ROOT, env.PAGES || "dist"),
    shellScript: isOn(env, "SHELL_STANDIN") ? resolve(ROOT, "build/shell.js") : null,
    showsNewest: isOn(env, "SHOW_NEWEST"),
    testZip: fileIn(env, "TEST_ZIP"),
    operator: isOn(env, "OPERATOR"),
    administrator: emailIn(env, "ADMIN", "admin@localhost"),
    shellOrigins: originsIn(env, "SHELL_ORIGINS"),
    behindProxy: isOn(env, "BEHIND_PROXY"),
    limits: {
      upload: wholeNumber(env, "UPLOAD_MB", 200) * MEGABYTE,
      state: wholeNumber(env, "STATE_MB", 10) * MEGABYTE,
      waitingState: MEGABYTE / 4,
      body: 64 * 1024,
      quota: wholeNumber(env, "QUOTA_MB", 10_000) * MEGABYTE,
    },
  };
}

type Environment = Record<string, string | undefined>;

function isOn(env: Environment, name: string): boolean {
  const text = env[name] || "0";
  if (text !== "0" && text !== "1") throw new Error(`The setting ${name} must be 1 or 0, not "${text}".`);
  return text === "1";
}

function fileIn(env: Environment, name: string): string | null {
  const text = env[name];
  if (!text) return null;
  const path = resolve(ROOT, text);
  if (!statSync(path, { throwIfNoEntry: false })?.isFile())
    throw new Error(`The setting ${name} must name a file, and there is no ${path}.`);
  return path;
}

function originsIn(env: Environment, name: string): string[] {
  const origins = (env[name] ?? "").split(/[\s,]+/).filter(Boolean);
  const wrong = origins.find((origin) => !/^[a-z][a-z\d+.-]*:\/\/[^/A-Z]+$/.test(origin));
  if (wrong)
    throw new Error(`The setting ${name} must hold origins like https://lake.example, not "${wrong}".`);
  return origins;
}

function emailIn(env: Environment, name: string, otherwise: string): string {
  const text = env[name] || otherwise;
  if (!isEmail(text)) throw new Error(`The setting ${name} must be an e-mail address, not "${text}".`);
  return text;
}

function wholeNumber(env: Environment, name: string, otherwise: number, most = 999_999_999): number {
  const text = env[name];
  if (!text) return otherwise;
  if (!/^\d{1,9}$/.test(text) || Number(text) > most)
    throw new Error(`The setting ${name} must be a whole number up to ${most}, not "${text}".`);
  return Number(text);
}
