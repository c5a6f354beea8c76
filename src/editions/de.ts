/*
 * Hands the de texts to the start code shared by editions.
 */
import { start } from "../start/start";
import { de } from "../texts/de";

start(de);
