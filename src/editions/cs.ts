import { start } from "../start";
import { cs } from "../texts/cs";

start(cs);
