/** Says which version of the app this is: when its pages were built, and inside the shell also the shell's own versions. */

import { byId } from "../base/dom";
import { attempt } from "../base/guard";
import { texts } from "../texts";

export const buildStamp = __BUILD__;

export function showVersion(): void {
  const shell = window.QLM_NATIVE && window.AndroidShell;
  // Older packages lack these calls: then the app's own version must do.
  const versions =
    shell && attempt("shell: versions", () => ` · APK ${shell.appVersion!()} · web ${shell.webVersion!()}`);
  const text = `${texts.settings.version}${buildStamp}${versions || ""}`;
  byId("drwVer").textContent = text;
  const line = document.createElement("p");
  line.className = "qs-ver";
  line.textContent = text;
  byId("qSettings").append(line);
}
