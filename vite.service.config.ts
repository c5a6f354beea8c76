import { fileURLToPath } from "node:url";
import { defineConfig } from "vite";

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Builds the programs that run in Node: the local service and its account command. */
export default defineConfig({
  publicDir: false,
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
