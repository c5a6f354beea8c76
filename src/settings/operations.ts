/** What other rooms ask of the settings. */

import { operation } from "../base/operation";

/** Closes the home screen: by its own choice, or because something more urgent needs the page. */
export const hideHome = operation("hideHome", (): void => {});
