/**
 * Stands in for the native tablet shell in a desktop browser and in the tests: it offers the shell's objects to the page
 * before anything else runs. `__shell` shows what the page asked of it, and plays what happens around a tablet.
 */

import { downloadFile } from "../src/base/download";
import { TestBoat } from "../src/simulator/testing";
import { type ReceivedFile, Receiver } from "./receiver";

export interface ShellStandIn {
  /** Every call that the page made, in order. */
  calls: [string, ...unknown[]][];
  /** Files that the page handed over, complete ones only. The browser downloads them as well. */
  files: ReceivedFile[];
  /** What `updateReady` and `updateStatus` answer. */
  update: { ready: string; status: string };
  /** Names of members that an older package doesn't have, and of those that fail when they are called. */
  missing: Set<string>;
  failing: Set<string>;
  /** Answers on its own Wi-Fi only. */
  boat: TestBoat;
  /** The tablet joins a Wi-Fi network; one named "sulvato…" is the boat's. */
  joinWifi(name: string): void;
  /** The sonar sends packets; the page gets them while it measures. */
  sendLive(packets: [type: number, time: number, text: string][]): void;
}

declare global {
  interface Window {
    /** A test may set `missing` and `failing` before the page loads, as lists or sets. */
    __shell: ShellStandIn;
  }
}

/** Set by a test before the page has loaded. */
const wanted: Partial<Pick<ShellStandIn, "missing" | "failing">> | undefined = window.__shell;
let measuring = false;

const boat = new TestBoat({
  onConnect: (up) => tell("QLMBoat", "onConnect", up),
  rx: (text) => tell("QLMBoat", "rx", text),
});
boat.inReach = false;

const shell: ShellStandIn = {
  boat,
  calls: [],
  files: [],
  update: { ready: "", status: "current|0" },
  missing: new Set(wanted?.missing),
  failing: new Set(wanted?.failing),
  joinWifi(name) {
    boat.inReach = /^sulvato/i.test(name);
    if (!boat.inReach) boat.lose();
    tell("QLMWifi", "ssid", name);
    if (boat.inReach) tell("QLMWifi", "on", true, name);
  },
  sendLive(packets) {
    if (measuring) tell("QLMLive", "batch", packets);
  },
};
window.__shell = shell;

/** Calls a handle of the page, which exists only once the app's body has run. */
function tell(handle: string, member: string, ...words: unknown[]): void {
  const owner: unknown = Reflect.get(window, handle);
  if (typeof owner !== "object" || !owner) return;
  const call: unknown = Reflect.get(owner, member);
  if (typeof call === "function") call.apply(owner, words);
}

/** The slices of a large file would fill the memory. */
const shortened = (word: unknown) =>
  typeof word === "string" && word.length > 10_000 ? `${word.length} characters` : word;

/** Notes each call, and lets members be missing or fail where a test wants that. */
function offered<T extends object>(owner: T): T {
  return new Proxy(owner, {
    get(target, name) {
      const member: unknown = Reflect.get(target, name);
      if (typeof member !== "function") return member;
      if (shell.missing.has(String(name))) return undefined;
      return (...words: unknown[]) => {
        shell.calls.push([String(name), ...words.map(shortened)]);
        if (shell.failing.has(String(name))) throw new Error(`${String(name)} fails.`);
        return member.apply(target, words);
      };
    },
  });
}

const receiver = new Receiver((file) => {
  shell.files.push(file);
  downloadFile(file.name, file.type, file.content);
});

window.AndroidShell = offered({
  apiBase: () => new URL(".", location.href).href,
  setToken() {},
  bootOk() {},
  device: () => "Desktop browser",
  openUrl(address: string) {
    window.open(address, "_blank", "noopener");
  },
  updateReady: () => shell.update.ready,
  updateStatus: () => shell.update.status,
  checkUpdate() {},
  reloadNow() {
    setTimeout(() => location.reload(), 100);
    return true;
  },
  appVersion: () => "stand-in",
  webVersion: () => "desktop",

  backupBegin: (name: string) => receiver.begin(name, ""),
  backupChunk: (file: ShellFile, base64: string) => receiver.chunk(file, base64),
  backupEnd: (file: ShellFile) => receiver.end(file),
  backupAbort: (file: ShellFile) => receiver.abort(file),

  shareBegin: (name: string, type: string) => receiver.begin(name, type),
  shareChunk: (file: ShellFile, base64: string) => receiver.chunk(file, base64),
  shareEnd: (file: ShellFile) => receiver.end(file),
  shareAbort: (file: ShellFile) => receiver.abort(file),
});

window.DozirizArer = offered({
  connect: () => boat.connect(),
  disconnect: () => boat.disconnect(),
  send: (hex: string) => boat.send(hex),
  exitApp: () => window.close(),
});

window.AndroidLive = offered({
  start() {
    measuring = true;
  },
  stop() {
    measuring = false;
  },
});

window.AndroidFcm = offered({ refreshDone() {} });

window.AndroidTts = offered({
  speak3: (text: string, language: string, voice: string, pitch: number, rate: number) =>
    speak(text, {
      lang: language,
      pitch,
      rate,
      voice: voicesOf(language).find(({ name }) => name === voice),
    }),
  speak: (text: string, language: string) => speak(text, { lang: language }),
  status: () => JSON.stringify({ ready: true, used: "desktop" }),
  voices: (language: string) =>
    JSON.stringify(
      voicesOf(language).map(({ name, lang, localService }) => ({ n: name, l: lang, o: localService })),
    ),
});

function speak(text: string, how: Partial<SpeechSynthesisUtterance>): void {
  const utterance = Object.assign(new SpeechSynthesisUtterance(text), how);
  for (const event of ["start", "end", "error"]) {
    utterance.addEventListener(event, () => tell("QLMTts", "ev", event));
  }
  speechSynthesis.speak(utterance);
}

const voicesOf = (language: string) =>
  speechSynthesis.getVoices().filter(({ lang }) => lang.slice(0, 2) === language.slice(0, 2));
