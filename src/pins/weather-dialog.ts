/** The weather in the shared panel: pressure and its trend, wind and its bank, moon, the next hours. */

import { closePanel, openPanel, panelShows } from "../app/panel";
import { html, nothing, svg } from "../base/dom";
import { icon } from "../base/icons";
import { fmtClock, fmtShortMoment } from "../base/moments";
import { celsius, figure } from "../base/units";
import { addPanelButton } from "../boat/buttons";
import { texts } from "../texts";
import { type CurrentWeather, type ForecastCache, Weather, type WeatherFailure } from "./weather";

/**
 * Tells this view from others in the shared panel; `download` asks for it before it draws again.
 */
const VIEW = Symbol("weather");
/**
 * Units of the drawing's viewBox, not pixels. `curve` keeps its line between 8 and 56 of the
 * height, so a change here must fit those numbers.
 */
const CURVE = { width: 300, height: 60 };

export function setUpWeatherDialog(): void {
  addPanelButton({
    id: "apWx",
    part: "more",
    order: 50,
    icon: "cloud-sun",
    text: texts.pins.buttons.weather,
    closesSides: true,
    // The arrow passes nothing on, as a first argument would be taken for `loading`.
    press: () => openWeather(),
  });
}

/** `loading` and `failure` are the state of a download. */
function openWeather(loading = false, failure: WeatherFailure | null = null): void {
  // Each call builds the whole panel anew from what `Weather` holds at that moment, so the same
  // function serves the first opening, the running download and its result.
  const now = Weather.cur();
  const cache = Weather.load();
  const words = texts.pins.weather;
  const failed = failure ? html`<p class="wxfail" role="alert">${words.failures[failure]}</p>` : nothing;
  // A stored forecast can be too old to give current weather; the panel then offers the download
  // as if there were none. After a failed refresh a forecast that still holds stays on show, with
  // the failure above it.
  if (now && cache) {
    openPanel(VIEW, forecast(now, cache, loading, failed));
    return;
  }
  openPanel(
    VIEW,
    html`
      <h2>${icon("cloud-sun")} ${words.title}</h2>
      <p>${words.none}</p>
      ${failed}
      <div class="pnlbt">
        <button class="pri" type="button" ?disabled=${loading} @click=${download}>${loading ? words.downloading : words.download}</button>
        <button type="button" @click=${closePanel}>${texts.app.dialogs.close}</button>
      </div>
    `,
  );
}

/**
 * The panel is drawn first with its download button disabled, which keeps a second press from
 * starting another download. A lost connection comes back as a value and isn't thrown, so the
 * second drawing enables the button again.
 */
async function download(): Promise<void> {
  openWeather(true);
  const failure = await Weather.refresh(true);
  // The panel may show something else by now.
  if (panelShows(VIEW)) openWeather(false, failure);
}

/**
 * NaN must be caught first: every comparison with it is false, so it would end as steady. The
 * larger limits come before the smaller ones, and the limits themselves belong to the milder word:
 * 3 is up, 3.1 sharply up, 1 and −1 are steady.
 */
function trendOf(change: number): string {
  const { trends } = texts.pins.weather;
  if (Number.isNaN(change)) return "–";
  if (change > 3) return trends.sharplyUp;
  if (change > 1) return trends.up;
  if (change < -3) return trends.sharplyDown;
  return change < -1 ? trends.down : trends.steady;
}

/**
 * The sign follows the rounded text, so 0.04 gets no plus. The dash for an unknown value isn't a
 * number and is returned as it is.
 */
function signed(change: number): string {
  const text = figure(change, 1);
  return Number(text) > 0 ? `+${text}` : text;
}

function forecast(now: CurrentWeather, cache: ForecastCache, loading: boolean, failed: unknown) {
  const words = texts.pins.weather;
  const phase = Weather.moon(new Date());
  // The wind's direction is where it comes from, so the bank it blows to lies opposite. The sum
  // may pass 360: a west wind of 270 gives 450, which `Weather.dir` reads as east.
  const bank = Number.isNaN(now.wd) ? "–" : Weather.dir(now.wd + 180);
  // Left out when gusts are unknown, and also when they are 0.
  const gusts = now.wg ? ` (${words.gusts} ${figure(now.wg)} m/s)` : "";
  return html`
    <h2>${icon("cloud-sun")} ${words.titleHere}</h2>
    ${failed}
    <p>
      <b>${words.pressure} ${figure(now.p)} hPa – ${trendOf(now.dp)}</b>
      (${signed(now.dp)} ${words.in24} ${signed(now.dp3)} ${words.in3})
    </p>
    <p class="hint">${words.pressureHint}</p>
    ${curve(cache)}
    <p>
      <b>${words.windNow} ${figure(now.ws, 1)} m/s ${words.from} ${Weather.dir(now.wd)}</b>${gusts} – ${words.towards} <b>${bank}</b>.
      ${words.food} <b>${words.bank} (${bank})</b>; ${words.arrow}
    </p>
    <p>
      ${words.air} ${celsius(now.t)} · ${words.clouds} ${figure(now.cl)} % · ${words.moon}: ${words.moons[phase.n]} (${phase.ill} %)
    </p>
    <div class="hours">${hours(cache)}</div>
    <p class="hint">${words.fetched} ${fmtShortMoment(cache.t)} – ${words.offline}</p>
    <div class="pnlbt">
      <button type="button" ?disabled=${loading} @click=${download}>${loading ? words.downloading : words.refresh}</button>
      <button class="pri" type="button" @click=${closePanel}>${texts.app.dialogs.close}</button>
    </div>
  `;
}

/** A day back and a day ahead. */
function curve({ h }: ForecastCache) {
  const words = texts.pins.weather;
  const i = Weather.idx();
  // Up to 49 values, with the current hour at index 24. The start is held at 0 because a negative
  // one would count from the end of the array.
  const series = h.pressure_msl.slice(Math.max(0, i - 24), i + 25);
  const known = series.filter((value) => value !== null);
  // Two known values also mean a series of at least two, so `x` never divides by zero.
  if (known.length < 2) return "";
  const low = Math.min(...known);
  const high = Math.max(...known);
  const x = (j: number) => ((j / (series.length - 1)) * CURVE.width).toFixed(1);
  // The lowest pressure lies at 56 and the highest at 8, as y grows downwards: 1005 between 1000
  // and 1010 gives 32. Equal pressures divide by 1 and give a flat line at 56. An hour without a
  // value has no point but keeps its place in time, and the line runs straight across it.
  const points = series.flatMap((value, j) =>
    value === null ? [] : [`${x(j)},${(56 - ((value - low) / (high - low || 1)) * 48).toFixed(1)}`],
  );
  // Fewer than 24 hours before now shorten the left side: with the current hour at index 10, the
  // mark stands at 10.
  const now = x(Math.min(24, i));
  return html`
    <svg class="pressure" viewBox="0 0 ${CURVE.width} ${CURVE.height}" preserveAspectRatio="none" role="img">
      ${svg`
        <polyline points=${points.join(" ")} fill="none" stroke="var(--accent)" stroke-width="2" vector-effect="non-scaling-stroke" />
        <line x1=${now} x2=${now} y1="0" y2=${CURVE.height} stroke="var(--muted)" stroke-dasharray="3 3" vector-effect="non-scaling-stroke" />
      `}
    </svg>
    <p class="hint">${Math.round(low)}–${Math.round(high)} hPa · −24 h … ${words.now} … +24 h</p>
  `;
}

function hours({ h }: ForecastCache) {
  const from = Weather.idx();
  const rows: number[] = [];
  // Every third hour from the current one to 24 hours ahead, at most nine rows, fewer where the
  // series ends sooner.
  for (let i = from; i < Math.min(h.time.length, from + 25); i += 3) rows.push(i);
  // No rain and an unknown amount both show the dash.
  const rain = (i: number) => (h.precipitation[i] ? `${figure(h.precipitation[i], 1)} mm` : "–");
  const wind = (i: number) => {
    const direction = h.wind_direction_10m[i];
    // Compared with null and undefined, since a direction of 0 is north and must be shown.
    return `${figure(h.wind_speed_10m[i])} m/s ${direction === null || direction === undefined ? "" : Weather.dir(direction)}`;
  };
  return html`
    <table>
      <tr>${texts.pins.weather.columns.map((column) => html`<th>${column}</th>`)}</tr>
      ${rows.map(
        (i) => html`
          <tr>
            <td>${fmtClock(Date.parse(h.time[i]))}</td>
            <td>${figure(h.pressure_msl[i])} hPa</td>
            <td>${wind(i)}</td>
            <td>${celsius(h.temperature_2m[i])}</td>
            <td>${rain(i)}</td>
          </tr>
        `,
      )}
    </table>
  `;
}
