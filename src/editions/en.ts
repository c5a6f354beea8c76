/*
 * Hands the en texts to the start code shared by editions.
 */
import { start } from "../start/start";
import { en } from "../texts/en";

start(en);
