/** A link to a spot for a friend: his app offers to save it. */

import { QDlg } from "../app/dialogs";
import { pinKinds } from "../app/pin";
import { mapSearchHost, operatorDomain } from "../app/settings";
import { copyText } from "../base/clipboard";
import { boatToast } from "../boat/messages";
import { texts } from "../texts";

const LONGEST_NAME = 60;
const NOTICE = 3500;

/**
 * Six decimals are about 11 cm of latitude. Strings are accepted as well: "17.2" becomes
 * 17.200000.
 */
const coordinates = (lat: number | string, lon: number | string) =>
  `${Number(lat).toFixed(6)},${Number(lon).toFixed(6)}`;

/** Never cuts through a character that takes two code units, such as an emoji. */
export const shortName = (name: string) => name.slice(0, LONGEST_NAME).replace(/[\uD800-\uDBFF]$/, "");

export const QLM_PLACE = {
  /** The page's own folder where friends can reach it; else the operator's address of the app. */
  base(): string {
    const { protocol, host, href } = location;
    const domain = operatorDomain();
    // What stands before the domain: nothing, or one name with its dot such as `app.`. `host`
    // includes a port, so an address with one doesn't end with the domain and isn't public.
    const label = host.slice(0, -domain.length);
    const isPublic = protocol === "https:" && host.endsWith(domain) && /^([\w-]+\.)?$/.test(label);
    // Resolving "." drops the file name and the query: `/app/en.html?test` becomes `/app/`.
    return isPublic ? new URL(".", href).href : `https://${domain}/qlm-rize-dur/`;
  },

  url(lat: number | string, lon: number | string, name: unknown = "", kind = ""): string {
    // Shortened before encoding, since a cut through an escape sequence would make the link
    // unreadable.
    const short = shortName(String(name ?? ""));
    const named = short && `&n=${encodeURIComponent(short)}`;
    // An unknown kind is left out. A known one needs no encoding, being one of the fixed words.
    const ofKind = pinKinds.some((known) => known === kind) ? `&k=${kind}` : "";
    return `${QLM_PLACE.base()}?p=${coordinates(lat, lon)}${named}${ofKind}`;
  },

  mapsUrl: (lat: number | string, lon: number | string) =>
    `${mapSearchHost()}/maps/search/?api=1&query=${coordinates(lat, lon)}`,

  copy: copyText,

  async share(lat: number, lon: number, name = "", kind = ""): Promise<void> {
    const words = texts.pins.link;
    const link = await QDlg.ask({
      title: words.title,
      icon: "share-2",
      text: words.text,
      input: QLM_PLACE.url(lat, lon, name, kind),
      ok: words.send,
      cancel: texts.app.dialogs.close,
    });
    // Anything but a string means that the dialog was closed without sending.
    if (typeof link !== "string") return;
    // Copied before sharing, so that the link is at hand even where the browser has no share menu
    // or the angler closes it. Closing it rejects the promise, which is why the error is just
    // logged.
    const isCopied = await QLM_PLACE.copy(link);
    try {
      await navigator.share?.({ title: name || words.spot, url: link });
    } catch (error) {
      console.info("sharing:", error);
    }
    boatToast(isCopied ? words.copied : words.selectLink, NOTICE);
  },

  maps(lat: number, lon: number): void {
    window.open(QLM_PLACE.mapsUrl(lat, lon), "_blank", "noopener");
  },
};
