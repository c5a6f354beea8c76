/** Events of the boat and its orders, for the other folders to listen to. */

import type { LatLon } from "../base/geo";
import { news } from "../base/operation";
import type { BoatPosition, Release } from "./auto";
import type { Trip } from "./course";
import type { BoatBattery } from "./status";

/** The link has come up, or was lost. `Auto` still has the values from before. */
export const linkBack = news();
export const linkLost = news();
/** The boat has got the start frames of a new link. */
export const boatGreeted = news();

/** The link, the boat's status or a switch has changed: what shows them must be updated. */
export const boatChanged = news();
/** The tablet has joined a Wi-Fi. It may be the boat's, which has no internet. */
export const wifiJoined = news();

/** A status has come. It is in `Auto` already, with the position, and `released` has been raised. */
export const statusCame = news();
/** The boat doesn't answer: raised twice a second as long as that lasts. */
export const boatSilent = news();
/** Raised for a real boat only. */
export const boatBattery = news<[battery: BoatBattery]>();
/** The boat has reported its position, also through the live feed; `Auto.boat` has it already. */
export const boatPosition = news<[position: BoatPosition]>();
/** The boat has reported its home. */
export const homeConfirmed = news<[home: LatLon]>();
/** The boat has reached a waypoint; `count` is its index in the route that was sent. */
export const waypointReached = news<[count: number]>();
/** The boat is home: raised with the tone for that. */
export const cameHome = news();
/** A hopper has been emptied, or the hooks released. */
export const released = news<[release: Release]>();
/** The remote control's button was pressed: its letter, and the code of what it does. */
export const remotePressed = news<[letter: string, action: number]>();

/** A trip is over: done, stopped, or replaced by another order. */
export const tripLeft = news<[trip: Trip]>();
/** STOP was pressed, and there was no scan whose end saves what was measured. */
export const boatStopped = news();
/** The boat has left its scan before the end. */
export const scanStopped = news();
/** The boat's map has got a new frame, and the planned scan was dropped with the old one. */
export const planDropped = news();
