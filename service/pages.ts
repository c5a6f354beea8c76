/** Serves the built app, and tells each page who is signed in. */

import { createHash } from "node:crypto";
import { readFile, stat } from "node:fs/promises";
import { extname, join } from "node:path";
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { compress, takesGzip, WORTH_IT } from "./compression";
import { Refusal, unknown } from "./requests";
import { cookieOf, csrfOf, type Session, sessionCookie, sessionOf } from "./sessions";
import type { Settings } from "./settings";
import type { Store } from "./store";
import { testZip } from "./test-files";
import { isLanguage, LANGUAGES } from "./texts";

const TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json; charset=utf-8",
  ".webmanifest": "application/manifest+json; charset=utf-8",
  ".svg": "image/svg+xml",
  ".txt": "text/plain; charset=utf-8",
  ".wasm": "application/wasm",
  ".png": "image/png",
  ".webp": "image/webp",
  ".jpg": "image/jpeg",
  ".ico": "image/x-icon",
  ".woff2": "font/woff2",
};
const COMPRESSED = /^(text|application)\/|svg/;
/** No dot in front, no separator: such names can't lead out of the folder. */
const FILE_NAME = /^[\w@][\w@.~+-]*$/;
/** A cache with more files than this is emptied: most of them belong to earlier builds. */
const MOST_KEPT_FILES = 300;
const PAGES = ["index", ...LANGUAGES];

const GUEST = { reg: "auth?mode=register", login: "index.html" };
/**
 * Deletes an old token, or the login page would take its visitor for signed in, and send them back. `data-once` makes the
 * offline worker leave the script out of the page that it keeps.
 */
const FORGET_TOKEN = `<script data-once>try{localStorage.removeItem("qlm-token")}catch{}</script>`;

export function servePages(app: FastifyInstance, store: Store, settings: Settings): void {
  const fileOf = staticFiles(settings.pages);

  app.get("/", (request, reply) => sendPage("index", request, reply));
  for (const name of PAGES) {
    app.get(`/${name}.html`, (request, reply) => sendPage(name, request, reply));
  }

  async function sendPage(name: string, request: FastifyRequest, reply: FastifyReply) {
    const edition = name === "index" ? null : editionAskedFor(request);
    if (edition) return reply.header("Cache-Control", "no-store").redirect(edition);
    const page = await readFile(join(settings.pages, `${name}.html`), "utf8").catch(() => {
      throw new Refusal(503, "notBuilt");
    });
    const first = settings.shellScript
      ? `<script src="./shell.js"></script>`
      : scriptFor(name, request, reply);
    reply.type(TYPES[".html"]).header("Cache-Control", "no-store");
    if (settings.showsNewest) reply.header("X-QLM-Newest", "1");
    return page.replace(/<head[^>]*>/, (head) => head + first);
  }

  /** Must be the page's first script: the app asks who is signed in as soon as it starts. */
  function scriptFor(name: string, request: FastifyRequest, reply: FastifyReply): string {
    const session = sessionOf(store, request);
    const login = name === "index";
    if (session) {
      reply.header("Set-Cookie", sessionCookie(request, session.token));
      return login ? "" : recordScript("QLM_SRV", serverRecord(session));
    }
    // The cookie of an ended session stays: this answer may come too late to be shown, and the next one must say it again.
    const forget = login || settings.operator || cookieOf(request) !== null;
    const guest = settings.operator && !login ? recordScript("QLM_GUEST", GUEST) : "";
    return guest + (forget ? FORGET_TOKEN : "");
  }

  let lastBuild = "";
  app.get("/__version", async (_, reply) => {
    reply.type(TYPES[".txt"]).header("Cache-Control", "no-store");
    // Each build has an offline worker of its own, written last: until then the build before counts.
    lastBuild = (await fileOf("offline.js"))?.tag ?? lastBuild;
    return lastBuild;
  });

  app.get("/test.zip", async (_, reply) => {
    const scan = await testZip(settings.testZip);
    if (!scan) throw unknown();
    reply.type("application/zip").header("Cache-Control", "no-store");
    return scan;
  });

  const { shellScript } = settings;
  if (shellScript) {
    app.get("/shell.js", async (_, reply) => {
      reply.type(TYPES[".js"]).header("Cache-Control", "no-store");
      return readFile(shellScript);
    });
  }

  app.get<{ Params: { "*": string } }>("/*", async (request, reply) => {
    const path = request.params["*"];
    const file = await fileOf(path);
    if (!file) throw unknown();
    // The names of built assets change with their content; everything else may change under its name.
    const hashed = path.startsWith("assets/");
    reply.header("Cache-Control", hashed ? "public, max-age=31536000, immutable" : "no-cache");
    reply.header("ETag", file.tag).type(file.type);
    if (request.headers["if-none-match"] === file.tag) return reply.code(304).send();
    if (!file.zipped) return file.bytes;
    reply.header("Vary", "Accept-Encoding");
    if (!takesGzip(request)) return file.bytes;
    reply.header("Content-Encoding", "gzip");
    return file.zipped;
  });
}

const serverRecord = (session: Session) => ({
  user: session.account.name,
  csrf: csrfOf(session),
  approved: session.account.approved,
  admin: session.account.admin,
});

const recordScript = (name: string, record: unknown) =>
  `<script>window.${name}=${inMarkup(record)};</script>`;

/** JSON that can't end the script it stands in. */
export const inMarkup = (value: unknown) => JSON.stringify(value).replaceAll("<", "\\u003c");

/** The address of the edition that `lang` asks for, with the other parameters as they stand. */
function editionAskedFor(request: FastifyRequest): string | null {
  const [, search = ""] = request.url.split("?");
  const language = new URLSearchParams(search).get("lang");
  if (!isLanguage(language)) return null;
  const others = search
    .split("&")
    .filter((parameter) => parameter && !new URLSearchParams(parameter).has("lang"));
  return `./${language}.html${others.length ? `?${others.join("&")}` : ""}`;
}

interface StaticFile {
  /** Changes whenever the file on the disk does. */
  state: string;
  /** Made of the content: files of different builds may have the same size and time. */
  tag: string;
  type: string;
  bytes: Buffer;
  zipped: Buffer | null;
}

/** Reads and compresses each file once, until it changes. */
function staticFiles(folder: string) {
  const kept = new Map<string, StaticFile>();

  return async (path: string): Promise<StaticFile | null> => {
    if (!path.split("/").every((name) => FILE_NAME.test(name))) return null;
    const found = await stat(join(folder, path)).catch(() => null);
    if (!found?.isFile()) return null;
    // `ctime`, because programs can set `mtime`.
    const state = [found.ino, found.size, found.ctimeMs].join();
    const known = kept.get(path);
    if (known?.state === state) return known;

    const bytes = await readFile(join(folder, path));
    const tag = `"${createHash("sha256").update(bytes).digest("base64url").slice(0, 20)}"`;
    const type = TYPES[extname(path).toLowerCase()] ?? "application/octet-stream";
    const zipped = COMPRESSED.test(type) && bytes.length > WORTH_IT ? await compress(bytes) : null;
    const file = {
      state,
      tag,
      type,
      bytes,
      zipped: zipped && zipped.length < bytes.length * 0.9 ? zipped : null,
    };
    if (kept.size >= MOST_KEPT_FILES) kept.clear();
    kept.set(path, file);
    return file;
  };
}
