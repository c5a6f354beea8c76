/** Signing in and out, and making an account. */

import type { FastifyReply, FastifyRequest } from "fastify";
import { type Account, addAccount, checkPassword, isEmail, SHORTEST_PASSWORD } from "./accounts";
import { type Attempts, countAttempts } from "./attempts";
import { parseRecord, type ReadBody, Refusal, textOf } from "./requests";
import { endSession, openSession, requireCsrf, sessionCookie, sessionOf } from "./sessions";
import type { Store } from "./store";

const QUARTER_HOUR = 15 * 60 * 1000;
const LONGEST_TEXT = 200;

export interface SignIn {
  signIn(request: FastifyRequest, reply: FastifyReply): Promise<unknown>;
  signOut(request: FastifyRequest, reply: FastifyReply): unknown;
  register(request: FastifyRequest): Promise<unknown>;
}

export function signInOf(store: Store, readBody: ReadBody): SignIn {
  const signIns = countAttempts(QUARTER_HOUR);
  const registrations = countAttempts(QUARTER_HOUR);

  return {
    async signIn(request, reply) {
      const body = parseRecord(await readBody(request, request.ip));
      const email = textOf(body.email, LONGEST_TEXT).trim();
      const password = textOf(body.password, LONGEST_TEXT);
      const device = textOf(body.device ?? "", LONGEST_TEXT);
      const account = await limitedCheck(signIns, request.ip, email, () =>
        checkPassword(store, email, password),
      );
      const token = openSession(store, account, device);
      reply.header("Set-Cookie", sessionCookie(request, token));
      return { token, meno: account.name, approved: account.approved, admin: account.admin };
    },

    signOut(request, reply) {
      const session = sessionOf(store, request);
      if (!session) throw new Refusal(401, "signedOut");
      requireCsrf(session, request);
      endSession(store, session);
      if (session.byCookie) reply.header("Set-Cookie", sessionCookie(request, null));
      return {};
    },

    async register(request) {
      const body = parseRecord(await readBody(request, request.ip));
      const email = textOf(body.email, LONGEST_TEXT).trim();
      const password = textOf(body.password, LONGEST_TEXT);
      const name = textOf(body.name ?? "", LONGEST_TEXT);
      if (!isEmail(email)) throw new Refusal(400, "wrongEmail");
      if (password.length < SHORTEST_PASSWORD) throw new Refusal(400, "shortPassword");
      if (!registrations.take({ [request.ip]: 10 })) throw new Refusal(429, "tooMany");
      if (!(await addAccount(store, { email, name, password }))) throw new Refusal(409, "emailTaken");
      return {};
    },
  };
}

/** Failed sign-ins are limited for a visitor with an e-mail, for a visitor, and for an e-mail from everywhere. */
async function limitedCheck(
  attempts: Attempts,
  address: string,
  email: string,
  check: () => Promise<Account | null>,
): Promise<Account> {
  const name = email.toLowerCase();
  // The prefixes keep the keys apart: the e-mail is any text, and could otherwise equal another visitor's key.
  const limits = { [`${address} ${name}`]: 8, [`from ${address}`]: 40, [`for ${name}`]: 100 };
  if (!attempts.take(limits)) throw new Refusal(429, "tooMany");
  const account = await check();
  if (!account) throw new Refusal(401, "wrongSignIn");
  attempts.giveBack(limits);
  return account;
}
