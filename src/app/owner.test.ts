/*
 * Checks that accounts sharing a device never see or lose each other's records, with `handOver`
 * and `clearHalfChanged` running against a fake key-value store and a fake database. The fake
 * store can run out of space or stop taking changes, which stands for a full device and a killed
 * app. Before each test Anna, Ben and Anna again sign in, so that Anna's records are in the store
 * and Ben's in the database. The tests start from that state or from its copy in `before`.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { clearHalfChanged, handOver } from "./owner";

type Records = Record<string, string>;

/**
 * `vi.mock` is moved above the imports, so the map that its factory uses must be hoisted as well.
 */
const { database } = vi.hoisted(() => ({ database: new Map<string, unknown>() }));
vi.mock("../base/database", () => {
  const store = {
    put: (value: unknown, key: string) => void database.set(key, value),
    get: (key: string) => database.get(key),
    delete: () => {},
  };
  return { database: () => async (_: string, body: (open: typeof store) => unknown) => body(store) };
});
vi.stubGlobal("IDBKeyRange", { bound: () => null });

/**
 * A browser's store, with space for so many characters. It ignores changes once `changesLeft` is 0, as if the app had been
 * killed.
 */
let store: Records;
let space: number;
let changesLeft: number;

/**
 * Keys count as well as values.
 */
const length = (records: Records) => Object.entries(records).flat().join("").length;

function setItem(key: string, text: string): void {
  if (length({ ...store, [key]: text }) > space) throw new Error("full");
  if (changesLeft-- > 0) store[key] = text;
}

function removeItem(key: string): void {
  if (changesLeft-- > 0) delete store[key];
}

function openStore(records: Records): void {
  space = changesLeft = Number.POSITIVE_INFINITY;
  // The methods lie on the prototype, so that listing, copying or comparing the store finds
  // nothing but records.
  store = Object.create({ getItem: (key: string) => store[key] ?? null, setItem, removeItem });
  Object.assign(store, records);
  vi.stubGlobal("localStorage", store);
}

const session = (owner: string) => ({ "qlm-token": owner, "qlm-user": owner });
const signIn = (owner: string) => handOver(owner, session(owner));
/**
 * Removes only the token and the user. The owner stays, which is how the next sign-in knows whose
 * records these are.
 */
const signOut = () => Object.keys(session("")).forEach(removeItem);

/** Records of the device, which stay whoever signs in. The copy of unreadable spots belongs to no account. */
const device = { "qlm-mapdl": "{}", "qlm-lang": "de", other: "1", "qlm-spare-pins": "[1]" };
const anna = { "qlm-pins": "[anna]", "qlm-pd": "1", "qlm-upq": "[2]", "qlm-units": "{}" };
/**
 * The long pins make Ben's records much larger than Anna's, so changing to him can fail for lack
 * of space.
 */
const ben = { "qlm-pins": "[ben]".repeat(20), "qlm-swim": "{}", "qlm-sync-base": "{3}" };
const seenBy = (owner: string, records: Records = {}) => ({
  ...device,
  ...records,
  "qlm-owner": owner,
  ...session(owner),
});

/** The store after Ben and then Anna have used the device. */
let before: Records;

beforeEach(async () => {
  database.clear();
  // Anna saved hers before she signed in for the first time.
  openStore({ ...device, ...anna });
  await signIn("anna");
  // This list is not set aside: it has to be gone for Ben, and it doesn't come back with Anna's
  // records either.
  Object.assign(store, { "qlm-srvlist": "[]" });
  await signIn("ben");
  expect(store).toEqual(seenBy("ben"));
  Object.assign(store, ben);
  await signIn("anna");
  signOut();
  before = { ...store };
});

test("each account finds its own records again, whoever signs in between", async () => {
  for (const [owner, records] of [
    ["anna", anna],
    ["ben", ben],
    ["eva", {}],
    ["anna", anna],
    ["ben", ben],
  ] as const) {
    expect(await signIn(owner)).toBe(true);
    expect(store).toEqual(seenBy(owner, records));
  }
});

test.each(["anna", "ben"])(
  "%s signs in whole or not at all, however little space there is",
  async (owner) => {
    const outcomes = new Set<boolean>();
    // Anna still owns the store and needs only 25 more characters, for her token and user. Ben's
    // records replace hers and need 114 more. Both limits lie within the 200 steps.
    for (let free = 0; free < 200; free++) {
      openStore(before);
      space = length(before) + free;
      const done = await signIn(owner);
      expect(store).toEqual(done ? seenBy(owner, owner === "ben" ? ben : anna) : before);
      outcomes.add(done);
    }
    // Both a success and a failure must have occurred, else the loop would have tested only one of
    // them.
    expect(outcomes.size).toBe(2);
  },
);

test("an app that is killed during a sign-in loses nothing and mixes nothing", async () => {
  // A full change to Ben takes 11 steps: marking the owner, removing Anna's 4 records, writing
  // Ben's 3, then the owner, token and user. The higher numbers let it finish.
  for (let changes = 0; changes < 20; changes++) {
    openStore(before);
    changesLeft = changes;
    await signIn("ben");
    changesLeft = Number.POSITIVE_INFINITY;
    clearHalfChanged();
    signOut();
    const { "qlm-owner": owner, ...records } = store;
    // With no change made the owner is still Anna, and from the ninth on it is Ben. In between,
    // `clearHalfChanged` has made it "nobody", for whom the lookup gives undefined and the spread
    // adds no records.
    expect(records).toEqual({ ...device, ...{ anna, ben }[owner] });
    await signIn("ben");
    expect(store).toEqual(seenBy("ben", ben));
    await signIn("anna");
    expect(store).toEqual(seenBy("anna", anna));
  }
});
