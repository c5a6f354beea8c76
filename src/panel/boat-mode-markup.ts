/** The boat mode: a header that always shows how the boat is and a STOP, the boat's map, its sonar, and two side panels. */

import "./boat-mode.css";
import { html } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { texts } from "../texts";
import { sonarSettings } from "./sonar-settings-markup";

export const boatMode = () => {
  const words = texts.panel.screen;
  return html`
    <div id="qv" tabindex="-1" hidden>
      <header class="qtop">
        ${round("qClose", "x", words.close)}
        <div class="qchips">
          <span id="qbConn" class="chip" role="img" title=${words.link} aria-label=${words.link}>${icon("wifi-off")}</span>
          ${chip("qbBoat", "sailboat", words.boatBattery)} ${chip("qbCtl", "gamepad-2", words.ctlBattery)}
          ${chip("qbTab", "tablet", words.tabBattery)} ${chip("qbKm", "route", words.today)}
        </div>
        <div class="qfigures">
          <p id="qDD">
            <span title=${words.distance}>${icon("ruler")}<b id="qDist">--</b><small></small></span><i>/</i><wbr /><span
              title=${words.depth}>${icon("waves")}<b id="qDepth">--</b><small></small></span>
          </p>
          <p id="qGo" hidden></p>
          <p class="qline">
            <span id="qState" class="unusual"></span> <span id="qProg"></span> <span id="qTime"></span> <span>${words.water} <span id="qTemp">--</span></span>
            <span>${words.beam} <span id="qBeam">47°</span></span> <span id="qSpd"></span>
            <span class="qlab">${words.distance} / ${words.depth}</span> <span id="qSess"></span>
          </p>
        </div>
        <div class="qstops">
          <button id="qRec" class="qround" type="button" data-pass></button>
          <button id="qStop" class="bad" type="button" title=${words.stop} data-pass hidden><b>STOP</b></button>
        </div>
        <div class="qtools">
          <div data-buttons="header"></div>
          ${round("qAuto", "gamepad-2", words.panel)} ${round("qTheme", "sun", texts.panel.themeButton)}
          ${round("qSet", "sliders-horizontal", words.settings)}
        </div>
      </header>
      <div id="qBody">
        <div id="qMap"></div>
        <div id="qDiv" data-repeat title=${words.splitter}></div>
        <div id="qEcho">
          <div id="qPh">${icon("radar")}<p>${words.noSonar}</p><p class="hint">${phrases(words.noSonarHint)}</p></div>
        </div>
      </div>
      <div id="qPanel" class="qside" hidden></div>
      ${sonarSettings()}
    </div>
  `;
};

/** Wraps each phrase in a span that stays on one line if it fits, or "Wi-Fi" would break at its hyphen. */
const phrases = (text: string) =>
  text.split(" · ").map((phrase, i) => html`${i ? " · " : ""}<span>${phrase}</span>`);

const round = (id: string, drawing: IconName, name: string) => html`
  <button id=${id} class="qround" type="button" title=${name} aria-label=${name}>${icon(drawing)}</button>
`;

const chip = (id: string, drawing: IconName, name: string) => html`
  <span id=${id} class="chip" title=${name}>${icon(drawing)} <b>—</b></span>
`;
