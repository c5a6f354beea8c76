/** What other rooms ask of the live sonar. */

import { operation } from "../base/operation";

/** Paints the live sonar again from what it has shown. */
export const redrawLiveEcho = operation((): void => {});
/** Tries the deletions that the account has not heard of. */
export const flushServerDeletes = operation((): Promise<void> => Promise.resolve());
