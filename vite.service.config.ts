import { fileURLToPath } from "node:url";
import { defineConfig } from "vite";

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Builds the programs that run in Node: the local service, its account command and the sample generator. */
export default defineConfig({
  publicDir: false,
  build: {
    ssr: true,
    outDir: at("build"),
    emptyOutDir: true,
    target: "node20",
    rollupOptions: {
      input: { service: at("service/main.ts"), account: at("service/account.ts") },
    },
  },
});
