/** What other rooms ask of the account and its scans. */

import { operation } from "../base/operation";

/** Sends pins and settings to the account. */
export const pushAccountState = operation("pushAccountState", (): void => {});
/** The same at once, before the session or the data end here; as far as that is quick. */
export const sendUnsent = operation("sendUnsent", (): Promise<void> => Promise.resolve());
/** Opens the dialog "My scans". */
export const openMyScans = operation("openMyScans", (): void => {});
/** Fills the dialog "My scans" anew while it is open. */
export const renderMyScans = operation("renderMyScans", (): void => {});
/** Shows what waits for its upload, and how far the present one is. */
export const showUploads = operation("showUploads", (): void => {});
/** Says why something needs an approved account. */
export const showAccessNotice = operation("showAccessNotice", (): void => {});
