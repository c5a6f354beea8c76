/** What other rooms ask of the settings. */

import { operation } from "../base/operation";

/** Closes the home screen: something more urgent needs the page. */
export const hideHome = operation((): void => {});
