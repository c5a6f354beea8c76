/** The settings of the build, most of them addresses, and the addresses of the app's own pages. */

import { attempt } from "../base/guard";

/** The editions, in the order in which the languages are offered. */
export const LANGUAGES = ["sk", "en", "cs", "hu", "de"] as const;
export type Language = (typeof LANGUAGES)[number];

/** The operator's service, ending with a slash: the shell knows it, else the setting, else the page's own folder. */
export function serviceBase(): string {
  return (
    attempt("shell: service address", () => window.AndroidShell?.apiBase?.()) ||
    import.meta.env.VITE_SERVICE ||
    new URL(".", location.href).href
  );
}

/** The operator's web site, ending with a slash. The service usually lies in a folder of it. */
export function operatorSite(): string {
  return import.meta.env.VITE_SITE || serviceBase().replace(/qlm-rize-dur\/$/, "");
}

/** The operator's page where users sign in and out. */
export const operatorEntry = () => `${operatorSite()}app`;

/** Forecasts come from a public service, without the user's sign-in. */
export const weatherHost = () => import.meta.env.VITE_WEATHER || "https://api.open-meteo.com";

/** Map tiles come from their providers, or from a host that the operator has an agreement with. */
export const satelliteHost = () => import.meta.env.VITE_SATELLITE || "https://server.arcgisonline.com";
export const streetsHost = () => import.meta.env.VITE_STREETS || "https://tile.openstreetmap.org";

/** The web site that the legal pages name. */
export const legalSite = () => import.meta.env.VITE_LEGAL_SITE || "veldorka.example";

/** The domain of that site: links to shared spots lead there. */
export const operatorDomain = () => legalSite().replace(/^https?:\/\/|\/.*/g, "");

/** The boat's own address on its own Wi-Fi. */
export const boatHost = () => import.meta.env.VITE_BOAT || "192.168.4.1";

/** Where the operator can be written to. */
export const operatorContact = () => import.meta.env.VITE_CONTACT || "info@veldorka.example";

/** The map site in links for people who don't have the app. */
export const mapSearchHost = () => import.meta.env.VITE_MAP_SEARCH || "https://www.google.com";

/** Whether the app may store maps before somebody looks at them: the provider's terms decide. */
export const mayFetchTilesAhead = () => import.meta.env.VITE_TILES_AHEAD !== "0";

export const appPageOf = (language: Language) => withStartParameters(`${language}.html`);

export const loginPage = () => withStartParameters("index.html");

/**
 * Keeps a shared point in the address on the way over the login page. The language is left out, because it may be chosen anew
 * there.
 */
function withStartParameters(page: string): string {
  const parameters = location.search
    .slice(1)
    .split("&")
    .filter((parameter) => parameter && !/^lang(=|$)/.test(parameter));
  return parameters.length ? `${page}?${parameters.join("&")}` : page;
}
