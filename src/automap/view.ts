/** The boat's map on the screen: when it is painted, whom it follows, and its buttons. */

import "./automap.css";
import { followTablet, Tablet, tabletNews } from "../app/tablet";
import { byId } from "../base/dom";
import { closeByEscape } from "../base/keys";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { addPanelButton, type PanelButton } from "../boat/buttons";
import { boatRemark } from "../boat/messages";
import { boatPosition } from "../boat/news";
import { boatModeOpened, closeSides } from "../boat/screen";
import { RideLog } from "../mission/ride-log";
import { texts } from "../texts";
import { beginAtScans, fitWhatIsShown } from "./begin";
import { addBoatLayers } from "./boat-layers";
import { looksDifferent, notePainting } from "./changes";
import { drawMarkedPoint, MapMenu } from "./context-menu";
import { addFurniture } from "./furniture";
import { setUpBoatMapGestures } from "./gestures";
import { addBoatMapLayer } from "./layers";
import { addLinkTrack } from "./link-track";
import { addMissionLayers } from "./mission-layers";
import { paintBoatMap } from "./painter";
import { addSpotLayers } from "./spot-layers";

/** Paintings are this far apart, unless a finger is on the map. */
const PAUSE = 66;
/** How often the map is checked for changes that no event reports, such as another grid. */
const LOOK_EVERY = 1000;

let pending = false;
let painted = 0;

export function setUpBoatMap(): void {
  const canvas = byId<HTMLCanvasElement>("apMap");
  addSpotLayers();
  addMissionLayers();
  addLinkTrack();
  addBoatLayers();
  addBoatMapLayer({ order: 215, draw: drawMarkedPoint });
  addFurniture();
  setUpBoatMapGestures(canvas);
  new ResizeObserver(() => requestBoatMap()).observe(canvas);
  requestBoatMap.perform(request);
  boatModeOpened.also(() => {
    // Delay the first painting, so that STOP is shown first.
    painted = performance.now();
    beginAtScans();
    followTablet();
    showTablet();
    fitWhatIsShown(canvas);
    requestBoatMap();
  });
  tabletNews.also(showTablet);
  // Paint after all other listeners: the code that guards the boat comes first, and the view follows the position.
  boatPosition.also(() => queueMicrotask(paintChanges));
  closeSides.also(MapMenu.close);
  closeByEscape(byId("apMenu"), MapMenu.close);
  addButtons();
  setInterval(paintChanges, LOOK_EVERY);
}

function paintChanges(): void {
  if (Auto.active && looksDifferent()) requestBoatMap();
}

function request(): void {
  if (pending || !Auto.active) return;
  pending = true;
  const wait = AM.ptr.size ? 0 : PAUSE - (performance.now() - painted);
  if (wait > 0) setTimeout(() => requestAnimationFrame(paint), wait);
  else requestAnimationFrame(paint);
}

function paint(): void {
  pending = false;
  painted = performance.now();
  notePainting();
  if (Auto.active) paintBoatMap(byId<HTMLCanvasElement>("apMap"));
}

/** While the boat's position is unknown, the map follows the tablet. */
function showTablet(): void {
  const { fix } = Tablet;
  if (!fix || !Auto.active) return;
  AM.origin(fix.lat, fix.lon, false);
  if (AM.follow && !Auto.lastPosition) [AM.cx, AM.cy] = AM.xy(fix.lat, fix.lon);
  paintChanges();
}

type MapSwitch = "showDepth" | "showHard" | "showLines" | "showLink";

const EMPTY_LOG_NOTICE = 4000;

function addButtons(): void {
  const words = texts.automap;
  const add = (button: Omit<PanelButton, "part">) => addPanelButton({ part: "map", ...button });
  add({
    id: "apCenter",
    order: 10,
    icon: "locate-fixed",
    text: words.centre,
    tip: words.centreTip,
    press: () => AM.setFollow(true),
  });
  const north = () => {
    AM.rot = 0;
    requestBoatMap();
  };
  add({
    id: "apNorth",
    order: 20,
    icon: "compass",
    text: words.north,
    tip: words.northTip,
    press: north,
  });

  const switches: [MapSwitch, HTMLElement][] = [];
  const toggle = (name: MapSwitch) => () => {
    AM[name] = !AM[name];
    // Two layers of colour would hide each other.
    if (name === "showDepth" && AM.showDepth) AM.showHard = false;
    if (name === "showHard" && AM.showHard) AM.showDepth = false;
    if (name === "showLink" && AM.showLink && !RideLog.a.length) boatRemark(words.emptyLog, EMPTY_LOG_NOTICE);
    mark();
    requestBoatMap();
  };
  const mark = () => {
    for (const [name, button] of switches) {
      button.classList.toggle("on", AM[name]);
      button.setAttribute("aria-pressed", String(AM[name]));
    }
  };
  const offers = [
    ["apDepth", "showDepth", "layers", words.depths, words.depthsTip],
    ["apHard", "showHard", "gem", words.hardness, words.hardnessTip],
    ["apLines", "showLines", "route", words.lines, words.linesTip],
    ["apLink", "showLink", "wifi", words.link, words.linkTip],
  ] as const;
  offers.forEach(([id, name, icon, text, tip], i) => {
    switches.push([name, add({ id, order: 30 + 10 * i, icon, text, tip, press: toggle(name) })]);
  });
  mark();
}
