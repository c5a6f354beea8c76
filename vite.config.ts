import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import type { Plugin } from "vite";
import { VitePWA } from "vite-plugin-pwa";
import { defineConfig } from "vitest/config";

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

export default defineConfig({
  root: at("pages"),
  base: "./",
  publicDir: at("public"),
  resolve: { alias: { "/src": at("src") } },
  define: {
    __BUILD__: JSON.stringify(new Date().toISOString().slice(0, 16).replace("T", " ")),
    __BUILD_ID__: JSON.stringify(Date.now().toString(36)),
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
  plugins: [
    sharedHead(),
    VitePWA({
      // The page's start registers the worker itself: there is none inside the native shell.
      injectRegister: false,
      manifest: false,
      strategies: "injectManifest",
      srcDir: ".",
      filename: "offline.js",
      injectManifest: {
        rollupFormat: "iife",
        // No pages: the service writes into them who is signed in.
        globPatterns: ["assets/**/*.{js,css,woff2}", "icon.svg"],
        globIgnores: ["**/*-{cyrillic,cyrillic-ext,greek,greek-ext,vietnamese}-*"],
        maximumFileSizeToCacheInBytes: 8_000_000,
      },
    }),
  ],
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: "unit",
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
          setupFiles: [at("test/journeys.ts")],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          fileParallelism: false,
        },
      },
    ],
  },
});
