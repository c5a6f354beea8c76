/** What the native shell expects of the page, apart from the boat. */

import { attempt } from "../base/guard";

export function setUpShellHooks(): void {
  window.sulvatoRefresh = () => void attempt("shell: refresh", () => window.AndroidFcm?.refreshDone?.());
  const live = window.DozirizArer || window.AndroidLive;
  if (live) document.body.classList.add("inapp");
  if (live || window.AndroidFcm) keepScrolled();
}

/** Keeps the page from its very top, where a pull would refresh it and cut off the boat. */
function keepScrolled(): void {
  document.body.style.minHeight = "calc(100vh + 2px)";
  const hold = () => {
    if (window.scrollY < 1) window.scrollTo(0, 1);
  };
  hold();
  window.addEventListener("scroll", hold, { passive: true });
  window.addEventListener("touchstart", hold, { capture: true, passive: true });
}
