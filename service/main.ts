/** Starts the service and prints where it is. */

import type { AddressInfo } from "node:net";
import { accountByEmail, addAccount, administrators, randomPassword } from "./accounts";
import { buildApp } from "./app";
import { copyDaily } from "./copies";
import { withSpace } from "./full-disk";
import { report } from "./log";
import { claimFolder } from "./recovery";
import { readSettings, type Settings } from "./settings";
import type { Store } from "./store";

/**
 * The order matters. The folder is claimed before anything uses it, and a port that can't be had
 * ends the start before an administrator is made. The address comes last, when all is ready.
 */
async function start(): Promise<void> {
  const settings = readSettings(process.env);
  const { store, notices, release } = withSpace(settings.data, () => claimFolder(settings.data));
  for (const notice of notices) report(`${notice}\n`);
  const app = buildApp(store, settings);
  await app.listen({ host: settings.host, port: settings.port });

  let stopping = false;
  // A second signal must not close things twice. Requests still running need the database, so the
  // server closes first, and the folder is released only when the database is closed.
  const stop = async () => {
    if (stopping) return;
    stopping = true;
    await app.close();
    store.db.close();
    release();
    process.exit(0);
  };
  process.on("SIGINT", stop);
  process.on("SIGTERM", stop);

  await makeAdministrator(store, settings);
  copyDaily(store);
  // With port 0 the system chooses one, so the real number is asked of the server.
  const { port } = app.server.address() as AddressInfo;
  console.log(`QLM Rize dur: ${addressOf(settings.host, port)}`);
}

/** The password is printed this once and stored nowhere in the clear. */
async function makeAdministrator(store: Store, { administrator }: Settings): Promise<void> {
  // An account that already has this address is left alone: it gets neither a new password nor
  // more rights.
  if (administrators(store).length || accountByEmail(store, administrator)) return;
  const password = randomPassword();
  await addAccount(store, { email: administrator, password, approved: true, admin: true });
  console.log(`Administrator: ${administrator}\nPassword: ${password}\nKeep it, it isn't shown again.\n`);
}

/** Browsers offer the app offline only under the name localhost, not under its number. */
function addressOf(host: string, port: number): string {
  const local = ["127.0.0.1", "0.0.0.0", "::1", "::"].includes(host);
  // The colons of an IPv6 address would run into the one before the port, hence the brackets.
  const name = host.includes(":") ? `[${host}]` : host;
  return `http://${local ? "localhost" : name}:${port}/`;
}

/**
 * Node notes the port in errors of listening. A file without access rights gives EACCES too, but
 * has no port, and so keeps its own message.
 */
function explain(error: NodeJS.ErrnoException & { port?: number }): string {
  if (error.code === "EADDRINUSE" && error.port) {
    return `Port ${error.port} is in use by another program. Choose another one: PORT=${error.port + 1} npm start`;
  }
  if (["EADDRNOTAVAIL", "ENOTFOUND", "EAI_AGAIN"].includes(error.code ?? ""))
    return `The setting HOST must be an address of this machine, not "${process.env.HOST}".`;
  if (error.code === "EACCES" && error.port)
    return `Port ${error.port} needs special rights. Choose one above 1023.`;
  return error.message;
}

start().catch((error) => {
  console.error(explain(error));
  // If a step after listening fails, the open server would keep the process alive.
  process.exit(1);
});
