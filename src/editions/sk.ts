import { start } from "../start";
import { sk } from "../texts/sk";

start(sk);
