import { createHash } from "node:crypto";
import { readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";
import { BaseSequencer, type TestSpecification } from "vitest/node";

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The five editions share one head: each page only names its language and its entry. */
function sharedHead(): Plugin {
  return {
    name: "shared-head",
    transformIndexHtml: {
      order: "pre",
      handler: (page) =>
        page.replace("<!-- head -->", () => readFileSync(at("pages/head.html"), "utf8").trim()),
    },
  };
}

/** The head starts a worker before any of the app's scripts is there, and only the build knows its name. */
function workerInHead(): Plugin {
  return {
    name: "worker-in-head",
    transformIndexHtml: {
      order: "post",
      handler: (page, { bundle = {} }) =>
        page.replace(
          "import.worker.ts",
          () => Object.keys(bundle).find((name) => /\/import\.worker/.test(name))!,
        ),
    },
  };
}

/** Alphabets that none of the five languages uses. */
const OTHER_ALPHABETS = /-(cyrillic|greek|vietnamese)-/;

const built = new Date();
const BUILD_ID = JSON.stringify(built.getTime().toString(36));

/** Hash of a file's content: the offline worker keeps no file that differs. */
const markOf = (content: Buffer) => createHash("sha256").update(content).digest("base64url").slice(0, 10);

/** Tells the offline worker which files make up this build. It is written last, and so marks the build as complete. */
function offlineWorker(): Plugin {
  return {
    name: "offline-worker",
    apply: "build",
    writeBundle: {
      order: "post",
      sequential: true,
      handler({ dir = at("dist") }) {
        const contentOf = (name: string) => readFileSync(join(dir, name));
        const names = readdirSync(dir, { recursive: true, encoding: "utf8" })
          .filter((name) => statSync(join(dir, name)).isFile() && !/^\.|[\\/]\./.test(name))
          .map((name) => name.replaceAll("\\", "/"));
        const pages = names
          .filter((name) => name.endsWith(".html"))
          .map((name) => [name, contentOf(name).toString()]);
        const files = names
          .filter((name) => !name.endsWith(".html") && !OTHER_ALPHABETS.test(name))
          .map((name) => {
            const mark = markOf(contentOf(name));
            // The names of built assets change with their content anyway.
            return [name.startsWith("assets/") ? name : `${name}?${mark}`, mark];
          });
        const source = readFileSync(at("pages/offline.js"), "utf8")
          .replace("__BUILD_ID__", BUILD_ID)
          .replace("__PAGES__", () => JSON.stringify(pages))
          .replace("__FILES__", JSON.stringify(files));
        // The block makes a worker that was cut off on its way a syntax error, so that it doesn't start at all.
        writeFileSync(join(dir, "offline.js"), `{\n${source}}\n`);
      },
    },
  };
}

/** The journeys that take longest begin first, or the others would wait for them at the end. */
const LONGEST = /\/test\/(controls|offline|upload|second-taps|boat|tablets)\.test\.ts$/;
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const isLong = ({ moduleId }: TestSpecification) => LONGEST.test(moduleId);
    return (await super.sort(files)).toSorted((a, b) => Number(isLong(b)) - Number(isLong(a)));
  }
}

export default defineConfig({
  root: at("pages"),
  base: "./",
  publicDir: at("public"),
  cacheDir: at("node_modules/.vite"),
  define: {
    __BUILD__: JSON.stringify(built.toISOString().slice(0, 16).replace("T", " ")),
    __BUILD_ID__: BUILD_ID,
  },
  worker: { format: "es" },
  build: {
    outDir: at("dist"),
    emptyOutDir: true,
    target: "es2022",
    chunkSizeWarningLimit: 900,
    rollupOptions: {
      input: ["index", "sk", "en", "cs", "hu", "de"].map((name) => at(`pages/${name}.html`)),
    },
  },
  plugins: [sharedHead(), workerInHead(), offlineWorker()],
  test: {
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        extends: true,
        test: {
          name: "unit",
          // Checking a password is slow on purpose, and a busy machine takes its time.
          testTimeout: 20_000,
          hookTimeout: 30_000,
          root: at("."),
          include: ["{src,service,sample,shell}/**/*.test.ts"],
          setupFiles: [at("test/setup.ts")],
        },
      },
      {
        extends: true,
        test: {
          name: "journeys",
          root: at("."),
          include: ["test/**/*.test.ts"],
          globalSetup: [at("test/built-pages.ts"), at("test/sample-lake.ts")],
          setupFiles: [at("test/journeys.ts")],
          // Long enough for a busy machine: the limits only catch what never ends.
          testTimeout: 240_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 60_000 } },
          // Each journey starts a service and a browser of its own.
          maxWorkers: "75%",
          // For a browser that crashes. The report names the journeys that needed a second try: none should.
          retry: 1,
        },
      },
    ],
  },
});
