/**
 * Deletes stored values from the account for good. The usual sync wouldn't: it brings back values that another device has
 * changed meanwhile, and deletes nothing while the sync of settings is off.
 */

import { session } from "../app/session";
import { postJson, refusal, ServiceError } from "../base/http";
import { asRecord, readJson, removeKey, writeJson } from "../base/store";
import { BASE, SENT } from "./agreement";
import { stateAddress } from "./sync";

/** Attempts, as other devices may be sending at the same time. */
const ROUNDS = 4;
/** Time limit in ms, as the user is waiting. */
const PATIENCE = 10_000;

/** False when the account couldn't be reached: then it still has them. */
export async function forgetInAccount(keys: readonly string[]): Promise<boolean> {
  if (session.QLM_SRV) {
    const forgotten = await forget(keys).catch((error) => console.info("account:", error));
    if (!forgotten) return false;
  }
  writeJson(BASE, without(readJson(BASE, asRecord, {}), keys));
  removeKey(SENT);
  return true;
}

async function forget(keys: readonly string[]): Promise<boolean> {
  const signal = AbortSignal.timeout(PATIENCE);
  for (let round = 0; round < ROUNDS; round++) {
    const answer = await fetch("api?a=state", { cache: "no-store", signal });
    if (!answer.ok) throw await refusal(answer);
    const state = asRecord(await answer.json()) ?? {};
    const settings = asRecord(state.settings);
    if (!settings || !keys.some((key) => key in settings)) return true;
    const address = stateAddress({ rev: answer.headers.get("X-QLM-Rev") });
    try {
      await postJson(address, { ...state, settings: without(settings, keys) }, { signal });
      return true;
    } catch (error) {
      if (!(error instanceof ServiceError) || error.status !== 409) throw error;
    }
  }
  return false;
}

const without = (record: Record<string, unknown>, keys: readonly string[]) =>
  Object.fromEntries(Object.entries(record).filter(([key]) => !keys.includes(key)));
