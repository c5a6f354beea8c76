import { fileURLToPath } from "node:url";
import { defineConfig } from "vite";

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Builds the stand-in for the tablet shell: one classic script, which runs in the page before everything else. */
export default defineConfig({
  publicDir: false,
  build: {
    outDir: at("build"),
    emptyOutDir: false,
    target: "es2022",
    lib: { entry: at("shell/main.ts"), formats: ["iife"], name: "shell", fileName: () => "shell.js" },
  },
});
