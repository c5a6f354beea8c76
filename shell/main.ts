/**
 * Stands in for the native tablet shell in a desktop browser and in the tests: it offers the shell's objects to the page
 * before anything else runs. What the page asked of it can be read in `__shell`.
 */

import { Receiver } from "./receiver";

export interface ShellStandIn {
  /** Every call that the page made, in order. */
  calls: [string, ...unknown[]][];
  /** Files that the page handed over, complete ones only. */
  files: { name: string; type: string; bytes: Uint8Array }[];
  /** What `updateReady` and `updateStatus` answer. */
  update: { ready: string; status: string };
  /** Names of members that fail when they are called. */
  failing: Set<string>;
}

declare global {
  interface Window {
    __shell: ShellStandIn;
    QLMBoat?: { onConnect(up: boolean): void };
  }
}

const shell: ShellStandIn = {
  calls: [],
  files: [],
  update: { ready: "", status: "current|0" },
  failing: new Set(),
};
window.__shell = shell;

/** Notes each call, and fails where a test wants that. */
function noted<T extends object>(owner: T): T {
  return new Proxy(owner, {
    get(target, name, receiver) {
      const member = Reflect.get(target, name, receiver);
      if (typeof member !== "function") return member;
      return (...words: unknown[]) => {
        shell.calls.push([String(name), ...words]);
        if (shell.failing.has(String(name))) throw new Error(`${String(name)} fails.`);
        return member.apply(target, words);
      };
    },
  });
}

const backups = new Receiver(shell.files);
const shares = new Receiver(shell.files);

window.AndroidShell = noted({
  // The page's own folder.
  apiBase: () => "",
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

  backupBegin: (name: string) => backups.begin(name, ""),
  backupChunk: (file: number, base64: string) => backups.chunk(file, base64),
  backupEnd: (file: number) => backups.end(file) !== null,
  backupAbort: (file: number) => backups.abort(file),

  shareBegin: (name: string, type: string) => shares.begin(name, type),
  shareChunk: (file: number, base64: string) => shares.chunk(file, base64),
  shareEnd(file: number) {
    const shared = shares.end(file);
    if (shared) download(shared);
    return shared !== null;
  },
  shareAbort: (file: number) => shares.abort(file),
} as AndroidShell);

/** There is no boat on a desk: each attempt to connect is answered, as the shell promises. */
window.DozirizArer = noted({
  connect() {
    setTimeout(() => window.QLMBoat?.onConnect(false), 300);
  },
  disconnect() {},
  send() {},
  exitApp: () => window.close(),
});

window.AndroidLive = noted({ start() {}, stop() {} });
window.AndroidFcm = noted({ refreshDone() {} });
window.AndroidTts = noted({
  speak3(text: string, language: string, _voice: string, pitch: number, rate: number) {
    const utterance = new SpeechSynthesisUtterance(text);
    Object.assign(utterance, { lang: language, pitch, rate });
    speechSynthesis.speak(utterance);
  },
  status: () => JSON.stringify({ ready: true, used: "desktop" }),
  voices: () => "[]",
});

function download({ name, type, bytes }: ShellStandIn["files"][number]): void {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type }));
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 10_000);
}
