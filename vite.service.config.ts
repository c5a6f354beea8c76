import { existsSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { build, defineConfig, type Plugin } from "vite";

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The stand-in for the tablet shell runs in the page before everything else, so it is one classic script. */
function shellStandIn(): Plugin {
  return {
    name: "shell-stand-in",
    async closeBundle() {
      if (!existsSync(at("shell/main.ts"))) return;
      await build({
        configFile: false,
        publicDir: false,
        build: {
          outDir: at("build"),
          emptyOutDir: false,
          target: "es2022",
          lib: { entry: at("shell/main.ts"), formats: ["iife"], name: "shell", fileName: () => "shell.js" },
        },
      });
    },
  };
}

/** Builds the programs that run in Node: the local service and its account command. */
export default defineConfig({
  publicDir: false,
  plugins: [shellStandIn()],
  build: {
    ssr: true,
    outDir: at("build"),
    emptyOutDir: true,
    target: "node20",
    rollupOptions: {
      input: {
        service: at("service/main.ts"),
        account: at("service/account.ts"),
        sample: at("sample/main.ts"),
      },
      // All in one folder: the programs find the repository from where they lie.
      output: { chunkFileNames: "[name].js" },
    },
  },
});
