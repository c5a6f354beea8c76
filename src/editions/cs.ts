/*
 * Hands the cs texts to the start code shared by editions.
 */
import { start } from "../start/start";
import { cs } from "../texts/cs";

start(cs);
