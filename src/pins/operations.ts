/** What other rooms ask of the angler's spots. */

import { operation } from "../base/operation";

export const renderPinList = operation("renderPinList", (): void => {});
