import { start } from "../start";
import { hu } from "../texts/hu";

start(hu);
