/** How to read each map mode. The page keeps the box hidden. */

import type { MapMode } from "../app/state";
import { byId, html, render } from "../base/dom";
import { texts } from "../texts";

interface ModeHelp {
  title: string;
  /** What stands before the colon is the key phrase. */
  points: string[];
  note: string;
}

/** In Slovak in every edition. */
const depth: ModeHelp = {
  title: "Hĺbka – ako čítať",
  points: [
    "Farba je hĺbka: od žltej (plytko) cez zelenú a modrú po fialovú (najhlbšie), po pásmach 10 cm; krok mení voľba farebných pásiem.",
    "Viac farieb dostanú časté hĺbky: hrboly a jamy 10–20 cm vidno aj v plochom jazere; stupnica dáva hĺbku každej farby.",
    "Ostrov inej farby na rovine: teplejší je hrbol, studenší jama.",
    "Vrstevnice spájajú rovnaké hĺbky: každá štvrtá je hrubšia a s číslom; husté znamenajú prudký svah, riedke rovinu.",
    "Bodkovaná čiara je trasa lode: pod ňou je hĺbka nameraná, medzi trasami dopočítaná a menej presná.",
  ],
  note: "Na čo to je: nájsť plytčiny, jamy, hrany a koryto a overiť ich v ďalších kartách.",
};
const feed: ModeHelp = {
  title: "Krmné miesta – ako čítať",
  points: [
    "Mapa spája tri veci, ktoré má kapor rád: blízkosť hrany alebo päty svahu, tvrdé dno a žiadny porast.",
    "Červená a oranžová sú najlepšie miesta: žltá dobré, zelenkavá priemer, svetlá menej vhodné, sivá bez sonaru.",
    "Zlaté hviezdy: 5 najlepších miest, aspoň 15 m od seba; ich GPS je v zozname vedľa mapy, dá sa skopírovať alebo uložiť.",
    "Pri každom mieste je dôvod: hrana, tvrdosť a porast v percentách, 100 % je najviac na tejto mape.",
  ],
  note: "Je to odporúčanie z dát, nie istota, a platí len v rámci tohto jazera. Pred kŕmením miesto over v sonare alebo ho prejdi znova. Plytčiny do 0,5 m majú nižšie skóre.",
};
const baseMapNote =
  "Podklad (satelit alebo mapa) je len na orientáciu: snímka môže byť staršia a oproti GPS sonaru posunutá o 1–5 m. Priehľadnosť mapy dna sa mení v nastaveniach mapy.";

export function showModeHelp(mode: MapMode): void {
  const { title, points, note } = { ...texts.colours.help, depth, feed }[mode];
  render(
    html`
      <h3>${title}</h3>
      <ul>
        ${points.map((point) => {
          const [key, ...rest] = point.split(":");
          return html`<li><b>${key}</b>${rest.length ? `:${rest.join(":")}` : ""}</li>`;
        })}
      </ul>
      <p class="hint">${note}</p>
      <p class="hint">${baseMapNote}</p>
    `,
    byId("help"),
  );
}
