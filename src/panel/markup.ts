/** The autopilot's panel. The boat mode shows it, and moves the boat's map into a pane of its own. */

import "./panel.css";
import { modeSwitch } from "../app/mode-switch";
import { type Choices, selectRow } from "../base/controls";
import { html } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { tripDialog } from "../mission/trip-markup";
import { texts } from "../texts";

/**
 * Code finds these elements by id and data attribute, so renaming one breaks its handler without a
 * type error. `setUpControls` attaches its click listeners once, to the `data-act` buttons that
 * exist by then: the panel must be in the document before it runs. `data-act` is cast to
 * `BoatCmdName` unchecked.
 */
export const autopilotPanel = () => {
  const words = texts.panel;
  return html`
    <section id="autoPanel" aria-label=${words.title} hidden>
      <h2>
        ${icon("sailboat")} <span>${words.title}</span>
        <button id="autoClose" class="icon-only" type="button" title=${texts.app.dialogs.close} aria-label=${texts.app.dialogs.close}>${icon("x")}</button>
      </h2>
      <div class="apmain">
        ${modeSwitch(texts.panel.mode, "uiMode")}
        <div class="batteries">
          ${battery("batBoat", "sailboat", words.batteries.boat)} ${battery("batCtl", "gamepad-2", words.batteries.ctl)}
          ${battery("batTab", "tablet", words.batteries.tab)}
        </div>
        <div id="apState"></div>
        ${boatMap()} ${orders()} ${mission()} ${tripDialog()}
        <details class="apmore">
          <summary>${words.more} ${icon("chevron-down")}</summary>
          <div data-buttons="more"></div>
          <button id="autoDisc" type="button" hidden>${icon("unplug")} ${texts.panel.disconnectBoat}</button>
        </details>
        <div class="apsaid"><p id="autoMsg" role="status" hidden></p></div>
        <p id="autoHint" class="hint" hidden></p>
      </div>
      <div class="apside">${boatControls()} ${accessories()} ${remoteButtons()}
        <p class="auto-warn">${icon("triangle-alert")} ${words.boat.warning}</p>
      </div>
    </section>
  `;
};

/**
 * Starts with the same dash that the header shows for an unknown charge.
 */
const battery = (id: string, drawing: IconName, name: string) => html`
  <div id=${id}>${icon(drawing)} <b>—</b> <span>${name}</span> <small></small></div>
`;

/**
 * The menu and the bar start hidden. The bar's text and its OK button are empty, so both need
 * their words before the bar is shown; only the cancel button has a fixed one.
 */
const boatMap = () => html`
  <div class="apbox">
    <canvas id="apMap"></canvas>
    <p id="apSt" class="apst"></p>
    <div id="apMenu" class="menu" hidden></div>
    <div class="apctl" data-buttons="map"></div>
    <div id="apBar" hidden>
      <div id="apBarT"></div>
      <button id="apBarOk" class="pri" type="button"></button>
      <button id="apBarNo" type="button">${texts.app.dialogs.cancel}</button>
    </div>
  </div>
`;

/**
 * STOP has no `data-act`: `commandBoat` doesn't get its clicks, and `showControls` doesn't disable
 * it while the boat is unconnected, as it does with the pause button. The empty captions of
 * `autoConn` and `autoPause` are filled by `showControls`, which needs the `caption` class to find
 * them.
 */
const orders = () => html`
  <button id="autoConn" class="pri" type="button">${icon("plug")} <span class="caption"></span> <i id="autoDot"></i></button>
  <div class="orders">
    <button id="autoStop" class="bad" type="button" title=${texts.panel.screen.stop} data-pass>STOP</button>
    <button id="autoPause" type="button" data-act="PAUSE" data-tog="paused">
      ${icon("pause")}${icon("play")} <span class="caption"></span>
    </button>
  </div>
  <button id="autoStart" class="pri" type="button">${icon("send")} ${texts.panel.mission.sendAndStart}</button>
  <div id="apProg" hidden></div>
  <div id="autoEst" hidden></div>
  <button id="autoResume" type="button" hidden>${icon("route")} <span class="caption"></span></button>
`;

/**
 * The numbers are also the keys of the texts, so a new beam needs an entry there. `mission` passes
 * 47 to its row as well, so that value has to stay in the list.
 */
export const beamChoices = (): Choices => {
  const { beams } = texts.panel.mission;
  return [
    [47, beams[47]],
    [20, beams[20]],
    [7, beams[7]],
  ];
};

const mission = () => {
  const words = texts.panel.mission;
  // Taken by position: reordering the texts would put a wrong name on a spacing, with no type
  // error. The values below aren't in ascending order, as 3 is dense and 2 the densest.
  const [automatic, dense, densest, coarse] = words.spacings;
  const spacings: Choices = [
    [0, automatic],
    [3, dense],
    [2, densest],
    [6, coarse],
  ];
  // 60 becomes the pair of 60 and its text. "c" is the one value that isn't a number, so whoever
  // reads this choice must check for it before converting.
  const rings: Choices = [
    [0, words.off],
    ...[60, 100, 130, 150, 200, 250, 300].map((metres) => [metres, words.ringsUpTo(metres)] as const),
    ["c", words.ringsCustom],
  ];
  const reserves: Choices = [
    [0, words.off],
    ...[8, 10, 15, 20, 25].map((percent) => [percent, words.reserveOf(percent)] as const),
  ];
  const radii: Choices = [3, 5, 8, 12, 20].map((metres) => [metres, `${metres} m`] as const);
  // The ways back take their values from the keys of `waysBack`, so "classic" must remain a key
  // there. The row for the arc's radius starts hidden.
  return html`
    <h3>${words.title}</h3>
    <div>
      ${selectRow("autoBeam", words.beam, beamChoices(), 47)}
      <div class="adv">${selectRow("autoSpace", words.spacing, spacings, 0)}</div>
      <div class="adv">${selectRow("autoRings", words.rings, rings)}</div>
      ${selectRow("autoLowBat", words.reserve, reserves, 8)}
      ${selectRow("autoBack", words.wayBack, Object.entries(words.waysBack), "classic")}
      <div id="autoBackRL" class="adv" hidden>${selectRow("autoBackR", words.arcRadius, radii, 5)}</div>
    </div>
    <button id="apBackSet" class="adv" type="button" hidden>${icon("route")} ${texts.panel.mission.setWayBack}</button>
    <div class="boatctl aptiles" data-buttons="mission"></div>
    <button class="simple-only uihint" type="button" data-ui="adv">${icon("sliders-horizontal")} ${words.advanced}</button>
  `;
};

/**
 * A `data-tog` must be a name that `stateOf` knows; any other reads as off, and each press would
 * then send "on". HOME has none, because it is a single order and not a state. The sonar button
 * goes without `data-act`, as `switchSonar` handles it and `showControls` updates it separately.
 */
const boatControls = () => {
  const words = texts.panel.boat;
  return html`
    <h3 class="ctl-hdr">${words.title}</h3>
    <div class="boatctl" data-buttons="boat">
      <button type="button" data-act="HOLD" data-tog="hold">${icon("anchor")} ${words.hold}</button>
      <button type="button" data-act="HOME">${icon("house")} ${words.home}</button>
      <button type="button" data-act="STEALTH" data-tog="stealth">${icon("ghost")} ${words.stealth}</button>
      <button id="apSonar" class="adv" type="button">${icon("radar")} ${texts.boat.sonar}</button>
    </div>
  `;
};

/**
 * The hoppers and the hooks have no `data-tog`, so each press sends 1 and no state is written on
 * the button. The lights toggle: `stateOf` takes them as on only when `Auto.ledsL` is exactly
 * true, so from an unknown state the first press switches them on.
 */
const accessories = () => {
  const words = texts.panel.boat;
  const types = { auto: "Auto", vuzod: "Vuzod", doroz: "Doroz" };
  return html`
    <h3 class="ctl-hdr">${words.accessories}</h3>
    <div class="boatctl">
      <div id="boatTypeSeg" class="seg" role="group" aria-label=${words.type}>
        ${Object.entries(types).map(([type, name]) => html`<button type="button" data-bt=${type}>${name}</button>`)}
      </div>
      <button id="hopBtnL" type="button" data-act="LEFT">${icon("arrow-down-left")} ${words.leftHopper}</button>
      <button id="hopBtnR" type="button" data-act="RIGHT">${icon("arrow-down-right")} ${words.rightHopper}</button>
      <button id="hopBtnH" type="button" data-act="HOOKS">${icon("fishing-hook")} <span id="hopBtnHTxt"></span></button>
      <button type="button" data-act="LEDS" data-tog="leds">${icon("lightbulb")} ${words.lights}</button>
    </div>
  `;
};

/**
 * Both lists start empty and disabled, with the text for unread settings. They carry no
 * `data-act`, so the loop in `showControls` that enables the command buttons passes them by; it
 * calls `RemoteButtons.render` for them at its end.
 */
const remoteButtons = () => html`
  <h3 class="ctl-hdr adv">${texts.panel.boat.remote}</h3>
  <div id="pbtn" class="ctlbtns adv">
    <label>A <select id="pbtnA" data-b="0" disabled></select></label>
    <label>B <select id="pbtnB" data-b="1" disabled></select></label>
    <p id="pbtnMsg" class="hint">${texts.panel.remoteUnread}</p>
  </div>
`;
