/** The icon set: `icon("radar")` gives a new drawing, for a template or an element. Only what is named here is bundled. */

import {
  Anchor, ArrowLeft, BookOpen, Bot, Box, Check, CircleCheck, CircleHelp, Compass, Copy, Crosshair, Download, Eye,
  EyeOff, Fish, Flag, FolderOpen, Gem, HardDrive, House, Image, Info, Layers, Layers2, LocateFixed, LogIn, LogOut,
  Map as MapIcon, MapPin, MapPinPlus, MapPinned, Maximize, Menu, Mic, Minimize, Minus, Moon, MoonStar, MountainSnow,
  Navigation, NotebookPen, Palette, Pause, Pencil, Play, Plus, Radar, RefreshCw, Route, Ruler, Sailboat, Satellite,
  Save, ScanLine, Scale, Scissors, Send, Settings, Shapes, Share2, SlidersHorizontal, Smartphone, Sparkles, Sprout,
  Sun, Sunrise, Sunset, Target, Trash2, TriangleAlert, TriangleRight, Upload, User, UserPlus, Video, Volume2, Waves,
  Weight, WifiOff, Wind, X, ZoomIn, ZoomOut, createElement,
} from "lucide";

/**
 * A new icon needs both its import above and an entry here. The keys are what callers pass, so
 * renaming one breaks its callers, while the value can be exchanged freely. `Map` is imported as
 * `MapIcon` because it would otherwise hide the built-in `Map` in this module.
 */
const icons = {
  anchor: Anchor, "arrow-left": ArrowLeft, "book-open": BookOpen, bot: Bot, box: Box, check: Check,
  "circle-check": CircleCheck, "circle-help": CircleHelp, compass: Compass, copy: Copy, crosshair: Crosshair,
  download: Download, eye: Eye, "eye-off": EyeOff, fish: Fish, flag: Flag, "folder-open": FolderOpen, gem: Gem,
  "hard-drive": HardDrive, house: House, image: Image, info: Info, layers: Layers, "layers-2": Layers2,
  "locate-fixed": LocateFixed, "log-in": LogIn, "log-out": LogOut, map: MapIcon, "map-pin": MapPin,
  "map-pin-plus": MapPinPlus, "map-pinned": MapPinned, maximize: Maximize, menu: Menu, mic: Mic,
  minimize: Minimize, minus: Minus, moon: Moon, "moon-star": MoonStar, "mountain-snow": MountainSnow,
  navigation: Navigation, "notebook-pen": NotebookPen, palette: Palette, pause: Pause, pencil: Pencil, play: Play,
  plus: Plus, radar: Radar, "refresh-cw": RefreshCw, route: Route, ruler: Ruler, sailboat: Sailboat,
  satellite: Satellite, save: Save, "scan-line": ScanLine, scale: Scale, scissors: Scissors, send: Send,
  settings: Settings, shapes: Shapes, "share-2": Share2, "sliders-horizontal": SlidersHorizontal,
  smartphone: Smartphone, sparkles: Sparkles, sprout: Sprout, sun: Sun, sunrise: Sunrise, sunset: Sunset,
  target: Target, "trash-2": Trash2, "triangle-alert": TriangleAlert, "triangle-right": TriangleRight,
  upload: Upload, user: User, "user-plus": UserPlus, video: Video, "volume-2": Volume2, waves: Waves,
  weight: Weight, "wifi-off": WifiOff, wind: Wind, x: X, "zoom-in": ZoomIn, "zoom-out": ZoomOut,
};

/**
 * Derived from the table, so that a new entry is accepted at once and a misspelt literal fails the
 * type check.
 */
export type IconName = keyof typeof icons;

/** A name may come from a caller's option; an unknown one gives the information sign. */
export function icon(name: IconName): SVGElement {
  // Names that come in at run time escape the type check. `hasOwn` looks only at the table's own
  // entries: a plain lookup of "constructor" would find the inherited function instead of falling
  // back to `info`.
  const drawing = createElement(Object.hasOwn(icons, name) ? icons[name] : icons.info);
  drawing.classList.add("icon");
  // Screen readers skip the drawing, so a button that shows nothing but an icon needs a label of
  // its own.
  drawing.setAttribute("aria-hidden", "true");
  // An element can have only one place in the document. Sharing one drawing between two buttons
  // would take it away from the first.
  return drawing;
}
