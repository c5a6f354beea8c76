import { start } from "../start";
import { en } from "../texts/en";

start(en);
