/** The command for the service's accounts: lists, approves, adds and removes them. It may run while the service runs. */

import { existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { createInterface } from "node:readline/promises";
import {
  type Account,
  accountByEmail,
  addAccount,
  administrators,
  allAccounts,
  isEmail,
  randomPassword,
  removeAccount,
  setPassword,
  setRights,
} from "./accounts";
import { KEPT_COPIES } from "./copies";
import { withReserve, withSpace } from "./full-disk";
import { readSettings } from "./settings";
import { DATABASE, openStore, requireRights, type Store } from "./store";

/**
 * Turns the words of the command line into one operation on the accounts and prints the text that
 * it returns. `run` checks the words, the data folder's rights and that a database exists before
 * it opens the store and calls the chosen entry of `commands`. Whatever is thrown on the way ends
 * at the bottom, where its message is printed and the exit code set. Results go to standard
 * output, the folder and errors to standard error.
 */
const USAGE = `npm run account                       lists the accounts
npm run account -- add EMAIL [NAME]   makes an approved account and prints its password
npm run account -- approve EMAIL      gives access to the map
npm run account -- withdraw EMAIL     takes access and administration away
npm run account -- admin EMAIL        makes an administrator
npm run account -- password EMAIL     prints a new password and ends all sessions
npm run account -- remove EMAIL       removes the account with all that belongs to it, after a question`;

/**
 * The keys are the words to type. The third argument holds all words after the e-mail, joined by
 * spaces: a name for `add`, the option for `remove`.
 */
const commands: Record<string, (store: Store, email: string, name: string) => Promise<string> | string> = {
  list: (store) => allAccounts(store).map(lineOf).join("\n") || "No accounts yet.",
  async add(store, email, name) {
    if (!isEmail(email)) throw new Error(`"${email}" is no e-mail address.`);
    const password = randomPassword();
    const account = await addAccount(store, { email, name, password, approved: true });
    if (!account) throw new Error(`${email} has an account already.`);
    // The password can be shown only now: the database keeps just a salted hash of it.
    return `${lineOf(account)}\nPassword: ${password}`;
  },
  // Passes the admin flag on as it is, so approving an administrator takes nothing away.
  approve: (store, email) => change(store, email, ({ admin }) => ({ approved: true, admin })),
  withdraw(store, email) {
    requireOther(store, known(store, email));
    return change(store, email, () => ({ approved: false, admin: false }));
  },
  admin: (store, email) => change(store, email, () => ({ approved: true, admin: true })),
  async password(store, email) {
    const password = randomPassword();
    await setPassword(store, known(store, email), password);
    return `Password: ${password}`;
  },
  async remove(store, email, option) {
    const account = known(store, email);
    requireOther(store, account);
    const question = `${lineOf(account)}\n${belongingsOf(store, account)}\nRemove all of this for good?`;
    // A refusal is a normal result with exit code 0; without a terminal, `confirmed` throws
    // instead and the code is 1.
    if (option !== "--yes" && !(await confirmed(question))) return "Nothing was removed.";
    removeAccount(store, account);
    const told = `${email} is removed. Its scans are gone, the daily copies of the database forget it in ${KEPT_COPIES} days.`;
    return [told, ...tracesLeft(store)].join("\n");
  },
};

/**
 * Deleted rows stay readable in the database file until their space is reused: clears them, and gives notices of what may be
 * left.
 */
function tracesLeft({ db, folder, aside }: Store): string[] {
  const left = [];
  try {
    // VACUUM can't run inside a transaction, so it has to wait until the removal is complete.
    withReserve(folder, () => db.exec("VACUUM"));
    db.exec("PRAGMA wal_checkpoint(TRUNCATE)");
  } catch (error) {
    // The account is already gone here, so a failure becomes a notice and not an error. The next
    // removal runs VACUUM again.
    left.push(
      `Its deleted spots may still be read in ${join(folder, DATABASE)}, until the next account is removed: ` +
        `${(error as Error).message}.`,
    );
  }
  const damaged = readdirSync(aside).filter((name) => name.includes(DATABASE));
  if (damaged.length) left.push(`Damaged databases in ${aside} may still know it: ${damaged.join(", ")}.`);
  return left;
}

/** Refuses to lose the last administrator: the next start would make one that nobody asked for. */
function requireOther(store: Store, { id, email }: Account): void {
  const [first, ...others] = administrators(store);
  // With administrators #3 and #7, #3 may go because #7 remains in `others`; with #3 alone it is
  // refused. An account that isn't in the list passes.
  if (first?.id === id && !others.length)
    throw new Error(
      `${email} is the only administrator. First make another one: npm run account -- admin EMAIL`,
    );
}

function belongingsOf({ db }: Store, { id }: Account): string {
  // The sum over no rows is null, hence `ifnull`: an account without scans shows 0 and 0.0 MB.
  const { scans, bytes }: { scans: number; bytes: number } = db
    .prepare("SELECT count(*) AS scans, ifnull(sum(size), 0) AS bytes FROM scans WHERE account = ?")
    .get(id);
  const viewers: { email: string }[] = db
    .prepare("SELECT email FROM shares JOIN accounts ON accounts.id = viewer WHERE owner = ?")
    .all(id);
  const shared = viewers.length ? `, shared with ${viewers.map(({ email }) => email).join(", ")}` : "";
  return `Scans: ${scans} (${(bytes / 1e6).toFixed(1)} MB)${shared}. Also its spots and settings.`;
}

async function confirmed(question: string): Promise<boolean> {
  // Fails at once where no one could type an answer, and carries the question along to show what
  // would be removed.
  if (!process.stdin.isTTY) throw new Error(`${question}\nNobody can answer here: add --yes to remove it.`);
  const terminal = createInterface({ input: process.stdin, output: process.stdout });
  try {
    // "y", "Yes" and " YES " agree; anything else, an empty line included, declines.
    return /^y(es)?$/i.test((await terminal.question(`${question} (yes/no) `)).trim());
  } finally {
    terminal.close();
  }
}

/**
 * Turns an unknown e-mail into an error, so that callers needn't handle null.
 */
function known(store: Store, email: string): Account {
  const account = accountByEmail(store, email);
  if (!account) throw new Error(`There is no account ${email}.`);
  return account;
}

function change(
  store: Store,
  email: string,
  rights: (account: Account) => { approved: boolean; admin: boolean },
): string {
  const account = known(store, email);
  setRights(store, account, rights(account));
  // Read again, because `setRights` changes only the database and `account` still has the old
  // flags.
  return lineOf(known(store, email));
}

function lineOf({ id, email, name, approved, admin, request }: Account): string {
  // The admin flag is looked at first: an administrator is shown as such even when not approved.
  const rights = admin ? "administrator" : approved ? "approved" : "waiting";
  // Visitors choose their names and notes: control characters must not reach the terminal.
  const note = !approved && request !== null ? `asks for approval: ${request}` : "";
  // A run of control characters becomes one space, so a name with a line break still stays on its
  // line. An empty note leaves two spaces at the end, which are trimmed.
  return [`#${id}`, email, name, rights, note]
    .join("  ")
    .replace(/\p{Cc}+/gu, " ")
    .trimEnd();
}

async function run([name = "list", email = "", ...words]: string[]): Promise<void> {
  // `hasOwn` keeps inherited names such as "toString" from passing as commands. Only `list` does
  // without an e-mail.
  if (!Object.hasOwn(commands, name) || (name !== "list" && !email)) throw new Error(USAGE);
  const { data } = readSettings(process.env);
  requireRights(data);
  if (!existsSync(join(data, DATABASE))) {
    throw new Error(
      `No service has been started with the data folder ${data}. Its setting DATA counts here, too.`,
    );
  }
  console.error(`Data folder: ${data}`);
  const store = withSpace(data, () => withReserve(data, () => openStore(data)));
  console.log(await commands[name](store, email, words.join(" ")));
  store.db.close();
}

run(process.argv.slice(2)).catch((error: Error) => {
  console.error(error.message);
  process.exitCode = 1;
});
