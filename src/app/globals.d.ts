/**
 * What the page finds beside the app: the records of its host and the objects of the native shell. Any member of the
 * shell may be missing in an older package, so each call is tested and guarded.
 */

/** When the app was built: day and time. */
declare const __BUILD__: string;
/** The name under which the offline worker keeps this build. */
declare const __BUILD_ID__: string;

interface Window {
  /** The account's session: from the page's host, or from the bridge inside the shell. */
  QLM_SRV?: ServerSession | null;
  /** A visitor without an account, on a host that offers the app to guests. */
  QLM_GUEST?: GuestRecord | null;
  /** True inside the native shell. */
  QLM_NATIVE?: true;
  /** Ends the session; inside the shell only. */
  QLMLogout?: () => void;

  /** The shell wants the page refreshed. */
  sulvatoRefresh?: () => void;

  AndroidShell?: AndroidShell;
  DozirizArer?: BoatLink;
  AndroidLive?: { start?(): void; stop?(): void };
  AndroidTts?: ShellSpeech;
  AndroidFcm?: { refreshDone?(): void };
}

interface ServerSession {
  user: string;
  /** Empty inside the shell, where the token of each request is enough. */
  csrf: string;
  /** Stands in for `csrf` where the page had to open before the service could tell that. */
  token?: string;
  approved: boolean;
  admin: boolean;
}

interface GuestRecord {
  reg: string;
  login: string;
}

/** Names a file that the shell is writing; false when it refused to begin one. */
type ShellFile = string | number | true;

interface AndroidShell {
  apiBase?(): string;
  setToken?(token: string): void;
  bootOk?(): void;
  device?(): string;
  openUrl?(address: string): void;

  updateReady?(): string;
  /** "state|number", the state being checking, current, downloading, ready, offline or failed. */
  updateStatus?(): string;
  checkUpdate?(): void;
  reloadNow?(): boolean;
  appVersion?(): string;
  webVersion?(): string;

  backupBegin?(name: string): ShellFile | false;
  backupChunk?(file: ShellFile, base64: string): boolean;
  backupEnd?(file: ShellFile): boolean;
  backupAbort?(file: ShellFile): void;

  shareBegin?(name: string, type: string): ShellFile | false;
  shareChunk?(file: ShellFile, base64: string): boolean;
  shareEnd?(file: ShellFile, title: string): boolean;
  shareAbort?(file: ShellFile): void;
}

interface BoatLink {
  connect?(address: string, port: number): void;
  disconnect?(): void;
  /** One frame as lower-case hexadecimal text; may throw. */
  send?(hex: string): void;
  exitApp?(): void;
}

interface ShellSpeech {
  speak3?(text: string, language: string, voice: string, pitch: number, rate: number): void;
  speak?(text: string, language: string): void;
  status?(): string;
  voices?(language: string): string;
}

interface ImportMetaEnv {
  readonly VITE_SERVICE?: string;
  readonly VITE_SITE?: string;
  readonly VITE_CONTACT?: string;
  readonly VITE_LEGAL_SITE?: string;
  readonly VITE_BOAT?: string;
  readonly VITE_WEATHER?: string;
  readonly VITE_SATELLITE?: string;
  readonly VITE_STREETS?: string;
  readonly VITE_TILES_AHEAD?: string;
  readonly VITE_MAP_SEARCH?: string;
}
