/*
 * Hands the hu texts to the start code shared by editions.
 */
import { start } from "../start/start";
import { hu } from "../texts/hu";

start(hu);
