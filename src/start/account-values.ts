/**
 * How two tablets' versions of each value in the account become one: by the reader and the rules of the folder that the value
 * belongs to. A value that isn't listed here is joined as a whole.
 */

import { readPins } from "../app/pin";
import { readPlaces } from "../app/place";
import { asList, asRecord, isRecord } from "../base/store";
import { readUnits } from "../base/units";
import { onePerPlace, readHomes } from "../boat/homes";
import { readSmoothing } from "../echo/smoothing";
import {
  as,
  but,
  by,
  fields,
  json,
  keptInOrder,
  largest,
  latest,
  list,
  own,
  parsed,
  through,
  unchosen,
  whole,
} from "../library/joins";
import { useJoins, type Version } from "../library/merge";
import { readEchoSettings } from "../live/settings";
import { housePalettes } from "../map/palettes";
import { readRoutes, routesToStore } from "../mission/chosen-way-home";
import { settlePlaces } from "../places/settle-places";
import { readAnnouncement } from "../voice/announcements";
import { readCommand, readVoiceSettings } from "../voice/commands";
import { readTts } from "../voice/speech";

/** Makes a reader of lists a reader of one entry. */
const one =
  <Entry>(read: (list: unknown) => Entry[] | null) =>
  (entry: unknown) =>
    read([entry])?.[0] ?? null;

/** Fills in the usual values of the fields that a record lacks. */
const usual = (values: object) => (stored: unknown) => ({ ...values, ...asRecord(stored) });

const readPlace = one((places) => readPlaces({ list: places })?.list ?? null);
/** The app notes the position and the last use of a place by itself, so they don't hold up its deletion. */
const place = fields({
  scans: list(String),
  t1: unchosen(largest),
  lat: unchosen(whole),
  lon: unchosen(whole),
});

const PLACES = "qlm-sess";
const LAKES = "qlm-lakes";

const spotName = by("la", "lo", "t");
const spotsOf = (version: Version) => (asList(version.pins) ?? []).filter(isRecord);
const placesOf = (version: Version) => readPlaces(parsed(version[PLACES]));

/** Spots and lakes name the places that they belong to, so they change with these. */
function settle(joined: Version, [here, there]: readonly [Version, Version]): Version {
  const store = placesOf(joined);
  if (!store || !joined.pins) return joined;
  // Two tablets with the same places must have each spot in the same one: else nobody could delete the other place.
  const ids = new Set<unknown>(store.list.map(({ id }) => id));
  const placesInAccount = new Map(spotsOf(there).map((spot) => [spotName(spot), spot.s]));
  const spots = spotsOf(joined).map((spot) => {
    const shared = placesInAccount.get(spotName(spot));
    return ids.has(shared) ? { ...spot, s: shared } : spot;
  });

  const all = [here, there].flatMap((version) => placesOf(version)?.list ?? []);
  const { places, heirs } = settlePlaces(store.list, all, new Set(spots.map(({ s }) => s)));
  const heirOf = (id: unknown) => heirs.get(String(id)) ?? id;
  const settled: Version = { ...joined, pins: spots.map((spot) => ({ ...spot, s: heirOf(spot.s) })) };
  if (!heirs.size && places.length === store.list.length) return settled;
  settled[PLACES] = JSON.stringify({ ...store, list: places, cur: heirOf(store.cur) });
  const lakes = asRecord(parsed(joined[LAKES]));
  if (lakes) {
    const passed = Object.entries(lakes).map(([id, name]) => [heirOf(id), name]);
    settled[LAKES] = JSON.stringify({ ...Object.fromEntries(passed), ...lakes });
  }
  return settled;
}

export function joinAccountValues(): void {
  useJoins({
    settle,
    saved: {
      // When settings aren't synchronised, each device has its own places, and puts the pins into them.
      pins: list(spotName, fields({ s: own }), one(readPins)),
      swim: whole,
      "qlm-sess": json(as(usual({ list: [] }), fields({ list: list(by("id"), place, readPlace), cur: own }))),
      "qlm-lakes": json(fields()),
      "qlm-scannames": json(fields()),
      // A scan keeps its number on each device: the angler knows it by that.
      "qlm-scanno": json(fields({}, own)),
      "qlm-feedlog": json(list(by("t", "k", "la", "lo")), keptInOrder("t", 1)),
      "qlm-trips": json(list(by("t0")), keptInOrder("t0", -1)),
      "qlm-mileage": json(latest("m")),
      "qlm-zones": json(list(by("id"))),
      "qlm-homes": json(list(by("lat", "lon", "t"), whole, one(readHomes)), (homes) =>
        onePerPlace(readHomes(homes) ?? []),
      ),
      "qlm-back": json(
        through(
          readRoutes,
          routesToStore,
          list((route) => JSON.stringify(asRecord(route)?.home)),
        ),
      ),
      "qlm-wx": json(latest("h")),
      "qlm-mission": json(latest("wps")),
      "qlm-lastmis": json(latest("wps")),
      "qlm-voice": json(as(readVoiceSettings, fields({ cmds: list(by("id"), but("thr"), readCommand) }))),
      "qlm-ann": json(
        as(usual({ on: false, ev: {} }), fields({ ev: fields({}, as(readAnnouncement, fields())) })),
      ),
    },
    settings: {
      "qlm-units": json(as(readUnits, fields())),
      "qlm-pal": json(as(usual(housePalettes), fields())),
      "qlm-echo-sm": json(as(readSmoothing, fields())),
      "qlm-echo-q": json(as((stored) => readEchoSettings(asRecord(stored) ?? {}), fields())),
      "qlm-tts": json(as(readTts, fields())),
      "qlm-fwin": json(fields({}, fields())),
      "qlm-wizard": json(fields()),
      "qlm-hints2": json(as(usual({ off: true, seen: {} }), fields({ seen: fields() }))),
    },
  });
}
