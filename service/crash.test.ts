/*
 * Runs the built service as a process of its own, kills it amid an upload and starts it again on
 * the same data folder. The address and the password are read from what it prints, so this test
 * depends on the wording of those lines. `running` holds the process started last, for the kill in
 * the test and for the clean-up.
 */
import { type ChildProcess, execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, mkdtempSync, readdirSync, rmSync, statSync } from "node:fs";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { afterAll, beforeAll, expect, test, vi } from "vitest";

const root = fileURLToPath(new URL("..", import.meta.url));
const program = join(root, "build/service.js");
const data = mkdtempSync(join(tmpdir(), "crash-"));
let running: ChildProcess;

beforeAll(() => {
  // An existing build is used as it is. After a change of the sources it must be built anew, or
  // the test runs the old program.
  if (existsSync(program)) return;
  const vite = join(root, "node_modules/vite/bin/vite.js");
  execFileSync(process.execPath, [vite, "build", "--config", "vite.service.config.ts"], { cwd: root });
}, 60_000);
afterAll(() => {
  running.kill("SIGKILL");
  rmSync(data, { recursive: true });
});

async function startService() {
  running = spawn(process.execPath, [program], { env: { ...process.env, DATA: data, PORT: "0" } });
  let output = "";
  running.stdout?.on("data", (text) => {
    output += text;
  });
  // Until the address is printed, the match is null and reading it throws, which makes waitFor try
  // again. The service prints the password before the address, so by then it is there too.
  const address = await vi.waitFor(() => /http:\S+/.exec(output)![0], { timeout: 10_000 });
  return { address, password: /Password: (.+)/.exec(output)?.[1] };
}

test("a service killed in the middle of an upload lists only what is complete", async () => {
  const first = await startService();
  const signIn = await fetch(`${first.address}token?a=login`, {
    method: "POST",
    body: JSON.stringify({ email: "admin@localhost", password: first.password }),
  });
  const headers = { "X-QLM-Token": (await signIn.json()).token };
  const whole = Buffer.alloc(300_000, "48.1,17.2,3.4\n");
  await fetch(`${first.address}api?a=upload&created=1`, { method: "POST", headers, body: whole });

  // Five million bytes are announced but only two million sent, so the service keeps waiting for
  // the rest.
  const broken = request(`${first.address}api?a=upload&created=2`, {
    method: "POST",
    headers: { ...headers, "Content-Length": 5_000_000 },
  });
  // The kill breaks this connection, and an error event without a listener would end the test run.
  broken.on("error", () => {});
  broken.write(Buffer.alloc(2_000_000, "x"));
  const incoming = join(data, "incoming");
  await vi.waitFor(() =>
    expect(statSync(join(incoming, readdirSync(incoming)[0])).size).toBeGreaterThan(1_000_000),
  );
  // Unlike SIGTERM, this signal can't be handled, so the service gets no chance to tidy up.
  running.kill("SIGKILL");
  await once(running, "exit");
  // Shows that the unfinished file outlived the process; otherwise the empty folder at the end
  // would prove nothing about the new start.
  expect(readdirSync(incoming)).toHaveLength(1);

  const { address, password } = await startService();
  // A password is printed only when an administrator is made, and the first start has done that.
  expect(password).toBeUndefined();
  const { scans } = await (await fetch(`${address}api?a=list`, { headers })).json();
  expect(scans).toHaveLength(1);
  const file = await fetch(`${address}api?a=file&id=${scans[0].id}`, { headers });
  expect(Buffer.from(await file.arrayBuffer()).equals(whole)).toBe(true);
  expect(readdirSync(incoming)).toEqual([]);
  expect(readdirSync(join(data, "scans"))).toHaveLength(1);
}, 30_000);
