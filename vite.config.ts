import { createHash } from "node:crypto";
import { readdirSync, readFileSync, statSync } from "node:fs";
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

/** Alphabets that none of the five languages uses. */
const OTHER_ALPHABETS = /-(cyrillic|greek|vietnamese)-/;

/** The files of `public/`, as the pages name them. A mark of their content tells whether a device has them already. */
const shipped = () =>
  readdirSync(at("public"), { recursive: true, encoding: "utf8" })
    .filter((path) => statSync(at(`public/${path}`)).isFile())
    .map((path) => `${path.replaceAll("\\", "/")}?${markOf(at(`public/${path}`))}`);

const markOf = (path: string) =>
  createHash("sha256").update(readFileSync(path)).digest("base64url").slice(0, 10);

const built = new Date();
/** Later builds have later names. */
const BUILD_ID = JSON.stringify(built.getTime().toString(36));

/** Tells the offline worker what makes up this build. */
function offlineWorker(): Plugin {
  return {
    name: "offline-worker",
    apply: "build",
    generateBundle: {
      // By then the bundle holds the pages and the workers' scripts too.
      order: "post",
      handler(_, bundle) {
        const files = Object.keys(bundle).filter(
          (name) => /\.(js|css|woff2|wasm)$/.test(name) && !OTHER_ALPHABETS.test(name),
        );
        const pages = Object.values(bundle).flatMap((file) =>
          file.type === "asset" && file.fileName.endsWith(".html") ? [[file.fileName, `${file.source}`]] : [],
        );
        const source = readFileSync(at("pages/offline.js"), "utf8")
          .replace("__BUILD_ID__", BUILD_ID)
          .replace("__PAGES__", () => JSON.stringify(pages))
          .replace("__FILES__", JSON.stringify([...files, ...shipped()]));
        this.emitFile({ type: "asset", fileName: "offline.js", source });
      },
    },
  };
}

/** The journey that takes longest begins first, or the others would wait for it at the end. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const isLongest = ({ moduleId }: TestSpecification) => moduleId.endsWith("controls.test.ts");
    return (await super.sort(files)).toSorted((a, b) => Number(isLongest(b)) - Number(isLongest(a)));
  }
}

export default defineConfig({
  root: at("pages"),
  base: "./",
  publicDir: at("public"),
  cacheDir: at("node_modules/.vite"),
  resolve: { alias: { "/src": at("src") } },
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
  plugins: [sharedHead(), offlineWorker()],
  test: {
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        extends: true,
        test: {
          name: "unit",
          // Passwords are dear to check on purpose, and a busy machine takes its time.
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
          globalSetup: [at("test/sample-lake.ts")],
          setupFiles: [at("test/journeys.ts")],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          // Each brings a service and a browser of its own.
          maxWorkers: "75%",
          // A machine with other work misses a deadline now and then; the report names whoever needed the second try.
          retry: 1,
        },
      },
    ],
  },
});
