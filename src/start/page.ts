/** The markup of the app's page at the start. Every folder gives its part; what it builds later, it adds itself. */

import "../base/look.css";
import "./page.css";
import { loadingDialog } from "../app/loading";
import { notices } from "../app/message";
import { byId, html, render } from "../base/dom";
import { icon } from "../base/icons";
import { keepVisible } from "../base/layer";
import { echogram, fishDepthCard, moreColours, replayBar } from "../echo/markup";
import { scansDialog } from "../library/markup";
import { depthGauge, liveButton, livePanel } from "../live/markup";
import { drawer, mapBox, mapSettingsCard } from "../map/markup";
import { boatMode } from "../panel/boat-mode-markup";
import { autopilotPanel } from "../panel/markup";
import { feedingCard, spotsCard } from "../pins/markup";
import { lastMap } from "../places/last-map";
import { placesPanel } from "../places/markup";
import { homeScreen, modeChip, themeButton } from "../settings/markup";
import { scansCard, statistics } from "../survey/markup";
import { texts } from "../texts";
import { view3d, view3dButton } from "../view3d/markup";

const header = () => html`
  <header class="top">
    <div class="brand">
      <span class="mark">${icon("waves")}</span>
      <div>
        <h1>QLM Rize dur</h1>
        <p id="src"></p>
      </div>
    </div>
    <div class="actions">
      <button id="fdOpen" type="button"></button>
      ${liveButton()}
      <button id="hdrAuto" type="button" aria-label=${texts.start.autopilot}>${icon("sailboat")} <span>${texts.start.autopilot}</span></button>
      ${modeChip()}
      ${themeButton()}
      <button id="menuBtn" type="button" aria-controls="drawer" aria-expanded="false">
        ${icon("menu")} <span>${texts.start.menu}</span> <b id="menuCnt" hidden></b>
      </button>
    </div>
  </header>
`;

/** The position of a window is stored under the number of its card, so the cards of the side column keep their order. */
const sideColumn = () => html`
  <aside>
    ${scansCard()} ${mapSettingsCard()} ${fishDepthCard()} ${feedingCard()} ${spotsCard()}
  </aside>
`;

const page = () => html`
  ${header()} ${notices()} ${livePanel()} ${statistics()}
  <main class="main">
    ${mapBox({ lastMap: lastMap(), button3d: view3dButton(), view3d: view3d(), replay: replayBar() })}
    ${echogram()} ${sideColumn()} ${moreColours()}
  </main>
  ${autopilotPanel()} ${boatMode()} ${drawer()} ${scansDialog()} ${loadingDialog()}
  ${placesPanel()} ${homeScreen()} ${depthGauge()}
`;

/** Runs once. Other code moves and fills these elements afterwards, so the page is never rendered again as a whole. */
export function renderPage(): void {
  const fragment = document.createDocumentFragment();
  render(page(), fragment);
  document.body.append(fragment);
  keepVisible(byId("notices"));
}
