import { spawnSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { startService } from "./browser";

test("the operator is asked before an account is removed, and never loses the last administrator", async () => {
  const service = await startService();
  onTestFinished(service.stop);
  const account = (data: string, ...command: string[]) => {
    const env = { ...process.env, DATA: data };
    const { stdout, stderr } = spawnSync(process.execPath, ["build/account.js", ...command], { env });
    return `${stdout}${stderr}`;
  };
  const elsewhere = join(service.folder, "elsewhere");
  expect(account(elsewhere, "add", "anna@lake.example")).toContain(elsewhere);
  expect(existsSync(elsewhere)).toBe(false);

  account(service.folder, "add", "anna@lake.example");
  const remove = (...words: string[]) => account(service.folder, "remove", ...words);
  expect(remove("anna@lake.example")).toMatch(/Scans: 0.*--yes/s);
  expect(account(service.folder)).toContain("anna@lake.example");
  // Search the files themselves: a database keeps deleted rows, and so does its log.
  const isInFiles = () =>
    readdirSync(service.folder)
      .filter((name) => name.startsWith("service.db"))
      .some((name) => readFileSync(join(service.folder, name)).includes("anna@lake.example"));
  expect(isInFiles()).toBe(true);
  remove("anna@lake.example", "--yes");
  expect(isInFiles()).toBe(false);
  remove(service.admin.email, "--yes");
  const left = account(service.folder);
  expect(left).not.toContain("anna@lake.example");
  expect(left).toContain(service.admin.email);
});
