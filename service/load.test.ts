/*
 * Lets five tablets for each of ten accounts save at the same moment through the running service,
 * and checks that no spot gets lost. Each tablet repeats one cycle: it reads the account's state,
 * joins it with its own and saves the result under the revision it has read. If another tablet was
 * faster, the save is refused and the cycle starts over.
 */
import type { AddressInfo } from "node:net";
import { expect, test } from "vitest";
import { by, list, same } from "../src/library/joins";
import { joinVersions, useJoins, type Version } from "../src/library/merge";
import { testService } from "./testing";

const ACCOUNTS = 10;
const TABLETS = 5;
const SPOTS = 4;

// Spots are told apart by these three fields. Each tablet therefore writes its number into `la`:
// the second spot of tablet 3 is 3, 0, 1.
useJoins({ saved: { pins: list(by("la", "lo", "t")) }, settings: {} });

test("fifty tablets change the spots of ten accounts at once, and each account has them all", async () => {
  const service = await testService();
  await service.app.listen();
  const { port } = service.app.server.address() as AddressInfo;
  const url = `http://127.0.0.1:${port}/api?a=state`;

  /** A tablet that saves its spots one by one, and repeats each until the account has what the tablet has. */
  async function tablet(token: string, name: number): Promise<Version> {
    const headers = { "X-QLM-Token": token };
    let base: Version = {};
    let here: Version = { pins: [], swim: null };
    for (let t = 0; t < SPOTS; t++) {
      here = { ...here, pins: [...(here.pins as unknown[]), { la: name, lo: 0, t }] };
      for (let agreed = false; !agreed; ) {
        const answer = await fetch(url, { headers });
        const there = { pins: [], swim: null, ...(await answer.json()) };
        here = joinVersions(base, here, there, "device");
        // `here` now contains all of this state, even if the save below is refused, so the next
        // join starts from it.
        base = there;
        // Only a fresh read ends the loop. After a successful save the tablet reads once more to
        // see that both sides agree.
        agreed = same(here, there);
        if (agreed) break;
        const rev = answer.headers.get("X-QLM-Rev");
        const { status } = await fetch(`${url}&rev=${rev}`, {
          method: "POST",
          headers,
          body: JSON.stringify(here),
        });
        // 409 is expected when another tablet has saved since the read; any other failure ends the
        // test.
        expect([200, 409]).toContain(status);
      }
    }
    return here;
  }

  const accounts = await Promise.all(
    Array.from({ length: ACCOUNTS }, (_, i) => service.visitor(`angler${i}`)),
  );
  await Promise.all(
    accounts.flatMap(({ token }) => Array.from({ length: TABLETS }, (_, name) => tablet(token, name))),
  );
  for (const account of accounts) {
    const { pins } = (await account.get("/api?a=state")).json();
    // Five tablets with four spots each make 20 different pairs.
    expect(new Set(pins.map(({ la, t }: { la: number; t: number }) => `${la} ${t}`)).size).toBe(
      TABLETS * SPOTS,
    );
  }
  await service.close();
}, 30_000);
