/** The recogniser as one object, for the console in test mode. */

import * as keywords from "./keywords";
import { stream } from "./segmenter";

export const VoiceEngine = { ...keywords, stream };
