/** A spot from the page's address, which a friend has sent as a link. It is shown, and saved when the angler wants it. */

import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { pinKinds } from "../app/pin";
import { attempt } from "../base/guard";
import { isLatitude, isLongitude } from "../base/stored-positions";
import { coordinates } from "../base/units";
import { distFromDevice } from "../map/popups";
import { shortName } from "../pins/spot-link";
import { addPin, pinDepthAt, tellNotStored } from "../pins/store";
import { texts } from "../texts";

/** The page is built first, in ms. */
const DELAY = 2500;

interface SharedSpot {
  la: number;
  lo: number;
  name: string;
  kind: (typeof pinKinds)[number];
}

export function sharedPlaceIntake(): void {
  const query = new URLSearchParams(location.search);
  if (!query.get("p")) return;
  setTimeout(() => {
    attempt("shared place: address", forgetAddress);
    const place = sharedSpotOf(query);
    if (place) void offer(place);
  }, DELAY);
}

/** Null when the address holds no valid position. */
export function sharedSpotOf(query: URLSearchParams): SharedSpot | null {
  const [la, lo] = (query.get("p") ?? "").split(",").map(Number.parseFloat);
  if (!isLatitude(la) || !isLongitude(lo)) return null;
  const kind = pinKinds.find((known) => known === query.get("k")) ?? "miesto";
  return { la, lo, name: shortName(query.get("n") ?? ""), kind };
}

/** Removes the spot from the address, or the app would ask again after a reload. */
function forgetAddress(): void {
  const rest = new URLSearchParams(location.search);
  for (const key of ["p", "n", "k"]) rest.delete(key);
  const search = rest.size ? `?${rest}` : "";
  history.replaceState(history.state, "", location.pathname + search + location.hash);
}

async function offer({ la, lo, name, kind }: SharedSpot): Promise<void> {
  const words = texts.share.place;
  const away = distFromDevice(la, lo);
  const lines = [words.received, name, coordinates(la, lo), away && `📍 ${away}`];
  const isWanted = await QDlg.confirm(lines.filter(Boolean).join("\n"), {
    title: words.receivedTitle,
    icon: "map-pin",
    ok: words.save,
    cancel: texts.app.dialogs.close,
    danger: false,
  });
  if (!isWanted) return;
  const note = name || texts.pins.kinds[kind];
  if (addPin({ la, lo, d: pinDepthAt(la, lo), note, k: kind, t: Date.now() })) showMessage(words.saved);
  else tellNotStored();
}
