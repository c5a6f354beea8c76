/** Writes and reads the ride log away from the page: a day of it is a text of 2 MB. */

import { answerTo, type RideLogTask } from "./ride-log-text";

self.onmessage = ({ data }: MessageEvent<RideLogTask>) => postMessage(answerTo(data));
