import { start } from "../start";
import { de } from "../texts/de";

start(de);
