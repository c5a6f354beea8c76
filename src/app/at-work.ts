import { Auto } from "../boat/auto";
import { Live } from "../live/live";

/** The page must not go away by itself now: the user may need STOP at any moment. */
export const isAtWork = () => Auto.connected || Auto.scanning || Live.on;
