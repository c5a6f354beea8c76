/*
 * Hands the sk texts to the start code shared by editions.
 */
import { start } from "../start/start";
import { sk } from "../texts/sk";

start(sk);
