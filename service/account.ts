/** The command for the service's accounts: lists, approves and adds them. It may run while the service runs. */

import {
  type Account,
  accountByEmail,
  addAccount,
  allAccounts,
  isEmail,
  randomPassword,
  setPassword,
  setRights,
} from "./accounts";
import { readSettings } from "./settings";
import { openStore, type Store } from "./store";

const USAGE = `npm run account                       lists the accounts
npm run account -- add EMAIL [NAME]   makes an approved account and prints its password
npm run account -- approve EMAIL      gives access to the map
npm run account -- withdraw EMAIL     takes access and administration away
npm run account -- admin EMAIL        makes an administrator
npm run account -- password EMAIL     prints a new password and ends all sessions`;

const commands: Record<string, (store: Store, email: string, name: string) => Promise<string> | string> = {
  list: (store) => allAccounts(store).map(lineOf).join("\n") || "No accounts yet.",
  async add(store, email, name) {
    if (!isEmail(email)) throw new Error(`"${email}" is no e-mail address.`);
    const password = randomPassword();
    const account = await addAccount(store, { email, name, password, approved: true });
    if (!account) throw new Error(`${email} has an account already.`);
    return `${lineOf(account)}\nPassword: ${password}`;
  },
  approve: (store, email) => change(store, email, ({ admin }) => ({ approved: true, admin })),
  withdraw: (store, email) => change(store, email, () => ({ approved: false, admin: false })),
  admin: (store, email) => change(store, email, () => ({ approved: true, admin: true })),
  async password(store, email) {
    const password = randomPassword();
    await setPassword(store, known(store, email), password);
    return `Password: ${password}`;
  },
};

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
  return lineOf(known(store, email));
}

function lineOf({ id, email, name, approved, admin, request }: Account): string {
  const rights = admin ? "administrator" : approved ? "approved" : "waiting";
  // Visitors choose their names and notes: control characters must not reach the terminal.
  const note = !approved && request !== null ? `asks for approval: ${request}` : "";
  return [`#${id}`, email, name, rights, note]
    .join("  ")
    .replace(/\p{Cc}+/gu, " ")
    .trimEnd();
}

async function run([name = "list", email = "", ...words]: string[]): Promise<void> {
  if (!Object.hasOwn(commands, name) || (name !== "list" && !email)) throw new Error(USAGE);
  const store = openStore(readSettings(process.env).data);
  console.log(await commands[name](store, email, words.join(" ")));
  store.db.close();
}

run(process.argv.slice(2)).catch((error: Error) => {
  console.error(error.message);
  process.exitCode = 1;
});
