/** Closes the app on the tablet; a browser keeps its page. */

import { attempt } from "../base/guard";

export const canClose = () => typeof window.DozirizArer?.exitApp === "function";
export const closeApp = () => void attempt("shell: close the app", () => window.DozirizArer?.exitApp?.());
