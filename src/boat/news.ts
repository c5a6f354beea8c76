/** What the boat tells, and what becomes of its orders: whoever wants to know follows. */

import type { LatLon } from "../base/geo";
import { news } from "../base/operation";
import type { BoatPosition, Release } from "./auto";
import type { Trip } from "./course";
import type { BoatBattery } from "./status";

/** The link has come up, or was lost: `Auto` still has what was known before. */
export const linkBack = news();
export const linkLost = news();
/** The link is up, and the boat has got what it needs to begin. */
export const boatGreeted = news();

/** Its link, its status or what the angler has switched is another one: whatever shows that is out of date. */
export const boatChanged = news();
/** The tablet is in a Wi-Fi; the boat's own has no internet. */
export const wifiJoined = news();

/** A status has come: it lies in `Auto`, with the position, and its releases have been told. */
export const statusCame = news();
/** The boat should have answered, and hasn't: told twice a second for as long as that lasts. */
export const boatSilent = news();
/** Of a real boat only. */
export const boatBattery = news<[battery: BoatBattery]>();
/** It has told its place, as `Auto.boat` has it already; also through the live feed. */
export const boatPosition = news<[position: BoatPosition]>();
/** The boat has told its home. */
export const homeConfirmed = news<[home: LatLon]>();
/** It has reached a waypoint, as it counts those that were sent to it. */
export const waypointReached = news<[count: number]>();
/** It is home again: its tone, which has no other meaning, was played. */
export const cameHome = news();
/** A hopper has been emptied, or the hooks released. */
export const released = news<[release: Release]>();
/** The remote control's button was pressed: its letter, and the code of what it does. */
export const remotePressed = news<[letter: string, action: number]>();

/** The boat has left this trip: it has done it, or was stopped or called away. */
export const tripLeft = news<[trip: Trip]>();
/** STOP was pressed, and there was no scan whose end saves what was measured. */
export const boatStopped = news();
/** It has left its scan before the end. */
export const scanStopped = news();
/** What was planned lay in the metres of another frame of the map, and is gone. */
export const planDropped = news();
