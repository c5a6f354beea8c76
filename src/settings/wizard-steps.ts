/** What the first trip guide shows: three steps, each with a checklist and the buttons that lead on. */

import "./wizard.css";
import { canClose } from "../app/close";
import { mayFetchTilesAhead } from "../app/settings";
import { html, nothing } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { texts } from "../texts";

export const LAST_STEP = 3;

export type WizardAction = "close" | "dl" | "back" | "next" | "exit" | "auto" | "fin";

/** What the steps check. */
export interface WizardStatus {
  online: boolean;
  gps: boolean;
  /** `maps`: the maps of this place are on the tablet. `run`: they are being fetched. */
  maps: boolean;
  run: boolean;
  /** The boat is connected, has its home, and scans or has scanned. */
  conn: boolean;
  home: boolean;
  scan: boolean;
}

export function wizardStep(step: number, status: WizardStatus) {
  const words = texts.settings.wizard;
  const { list, buttons } = [mapsStep, wifiStep, scanStep][step - 1](status);
  return html`
    <header class="wizh">
      <b>${words.title}</b>
      <span class="wizs" aria-label="${step} / ${LAST_STEP}" role="img">
        ${words.steps.map((_, i) => html`<i class=${i + 1 === step ? "on" : i + 1 < step ? "ok" : nothing}>${i + 1}</i>`)}
      </span>
      <button class="wizx icon-only" type="button" data-w="close" title=${texts.app.dialogs.close} aria-label=${texts.app.dialogs.close}>
        ${icon("x")}
      </button>
    </header>
    <h2 class="wizt">${step}. ${words.steps[step - 1]}</h2>
    <ul class="wizl" aria-live="polite">${list}</ul>
    <div class="wizdl"></div>
    <div class="wizbt">${step > 1 ? button("back", texts.manual.back) : nothing} ${buttons}</div>
  `;
}

/** A line of the checklist: done, under way, or open. */
export function row(ok: boolean, text: string, busy = false) {
  const drawing = ok ? "circle-check" : busy ? "loader-circle" : "circle";
  return html`<li class=${ok ? "ok" : busy ? "warn" : nothing}>${icon(drawing)} <span>${text}</span></li>`;
}

const information = (drawing: IconName, text: string) =>
  html`<li class="plain">${icon(drawing)} <span>${text}</span></li>`;

const button = (action: WizardAction, text: string, { main = false, disabled = false } = {}) => html`
  <button class=${main ? "wizb pri" : "wizb"} type="button" data-w=${action} ?disabled=${disabled}>${text}</button>
`;

function mapsStep({ online, gps, maps, run }: WizardStatus) {
  const words = texts.settings.wizard;
  const mayFetch = mayFetchTilesAhead();
  const missing = run ? words.downloading : mayFetch ? words.noMaps : words.browse;
  return {
    list: html`
      ${row(online, online ? words.online : words.offline)} ${row(gps, gps ? words.position : words.noPosition)}
      ${row(maps, maps ? words.maps : missing, run)}
    `,
    buttons: html`
      ${mayFetch ? button("dl", words.download, { main: true, disabled: !(online && gps) }) : nothing}
      ${button("next", `${maps ? words.next : words.skip} →`)}
    `,
  };
}

function wifiStep({ conn }: WizardStatus) {
  const words = texts.settings.wizard;
  return {
    list: html`
      ${information("wifi-off", words.joinBoat)} ${information("power", words.restart)}
      ${row(conn, conn ? words.connected : words.notConnected)}
    `,
    buttons: html`
      ${canClose() ? button("exit", words.exit, { main: true }) : nothing}
      ${button("next", `${conn ? words.next : words.joined} →`)}
    `,
  };
}

function scanStep({ conn, home, scan }: WizardStatus) {
  const words = texts.settings.wizard;
  return {
    list: html`
      ${row(conn, conn ? words.connected : words.connect)} ${information("radar", words.sonar)}
      ${row(home, home ? words.home : words.noHome)} ${row(scan, scan ? words.scan : words.noScan)}
      ${information("mic", words.voice)}
    `,
    buttons: html`
      ${button("auto", words.autopilot, { main: true })}
      ${button("fin", conn && home && scan ? texts.settings.steps.done : words.finish)}
    `,
  };
}
