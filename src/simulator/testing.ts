/**
 * A boat for the tests, and for a desk without one. It speaks its frames through the shell's boat interface, and fails in
 * every way that a real one does. Its time is that of the timers, which a test may run itself.
 */

import { METRES_PER_DEGREE, metresPerLon } from "../base/geo";
import { BoatCmd, Command, makeBoatFrame, toHex } from "../boat/frames";
import { answerTo, newBoat, type SimBoat, sail } from "./boat";

const TICK = 100;
const CONNECTING = 80;
/** A frame longer than this arrives in pieces when the boat sends so. */
const PIECE = 7;

/** The page's side of the link. */
interface Page {
  onConnect(up: boolean): void;
  rx(base64: string): void;
}

interface HeardFrame {
  t: number;
  command: number;
  payload: Uint8Array;
}

/** The value of each control code that makes the boat drive, or lets it drive on. */
const movingValues = new Map<number, number>([
  [BoatCmd.AUTOPILOT, 1],
  [BoatCmd.HOME, 1],
  [BoatCmd.PAUSE, 0],
  [BoatCmd.HOLD, 0],
]);

const movesBoat = ({ command, payload: [code, value] }: HeardFrame) =>
  command === Command.control && movingValues.get(code) === value;

const controlNames = new Map<number, string>(Object.entries(BoatCmd).map(([name, code]) => [code, name]));

const namesOf = (orders: readonly HeardFrame[]) =>
  orders.map(({ payload: [code, value] }) => `${controlNames.get(code) ?? code} ${value}`);

/** A real boat drops what isn't exactly one frame. */
function frameOf(hex: string) {
  const bytes = Uint8Array.from(hex.match(/../g) ?? [], (byte) => Number.parseInt(byte, 16));
  const command = bytes[1];
  const payload = bytes.slice(3, -2);
  if (toHex(makeBoatFrame(command, payload)) !== hex) throw new Error(`No frame: ${hex}`);
  return { command, payload };
}

export class TestBoat implements BoatLink {
  readonly state: SimBoat;
  /** Every frame that has reached the boat. */
  readonly heard: HeardFrame[] = [];

  /** Out of reach every attempt to connect fails. */
  inReach = true;
  connected = false;
  /** So many times as fast as a real one. */
  pace = 1;
  /** ms until an answer comes. */
  delay = 20;
  /** It obeys, but doesn't answer. */
  silent = false;
  /** Answers come twice, or cut into pieces. */
  twice = false;
  inPieces = false;
  /** Its receiver errs by so many metres to the north and to the east. */
  errs: () => readonly [north: number, east: number] = () => [0, 0];
  /** It doesn't even hear these commands. */
  deafTo: (frame: HeardFrame) => boolean = () => false;
  /** So many frames still arrive; then the link breaks. */
  framesLeft = Number.POSITIVE_INFINITY;

  /** Number of the present link: answers that were sent over an earlier one are lost. */
  private link = 0;
  private sailing: ReturnType<typeof setInterval> | undefined;

  constructor(
    private readonly page: Page,
    lat = 48,
    lon = 17,
  ) {
    this.state = newBoat(lat, lon);
  }

  connect(): void {
    this.sailing ??= setInterval(() => this.sail(), TICK);
    setTimeout(() => {
      this.connected = this.inReach;
      this.link++;
      this.page.onConnect(this.connected);
    }, CONNECTING);
  }

  disconnect(): void {
    if (this.connected) setTimeout(() => this.lose(), CONNECTING);
  }

  send(hex: string): void {
    if (!this.connected) throw new Error("The socket is closed.");
    if (this.framesLeft-- <= 0) {
      this.framesLeft = Number.POSITIVE_INFINITY;
      setTimeout(() => this.lose());
      return;
    }
    const frame = { t: Date.now(), ...frameOf(hex) };
    if (this.deafTo(frame)) return;
    this.heard.push(frame);
    const answer = answerTo(frame.command === Command.status ? this.seenByReceiver() : this.state, frame);
    if (answer) this.say(answer.command, answer.payload);
  }

  private seenByReceiver(): SimBoat {
    const { lat, lon } = this.state;
    const [north, east] = this.errs();
    return {
      ...this.state,
      lat: lat + north / METRES_PER_DEGREE,
      lon: lon + east / metresPerLon(lat),
    };
  }

  /** So many seconds pass for the boat alone: the tablet sleeps. */
  sailUnheard(seconds: number): void {
    const { silent } = this;
    this.silent = true;
    for (let ms = 0; ms < seconds * 1000; ms += TICK) this.sail();
    this.silent = silent;
  }

  /** The shell has noticed that the link is gone. */
  lose(): void {
    if (!this.connected) return;
    this.connected = false;
    this.link++;
    this.page.onConnect(false);
  }

  /** Its own emergency return, for one of the reasons that a status can tell. */
  comeHomeByItself(reason: number): void {
    answerTo(this.state, { command: Command.control, payload: Uint8Array.of(BoatCmd.HOME, 1) });
    this.state.emerg = reason;
  }

  /** Its radio is off for some time, though the link stays. */
  radio(on: boolean): void {
    this.silent = !on;
    this.deafTo = () => !on;
  }

  /** Stops its timer and its link, or they would outlive the test. */
  end(): void {
    clearInterval(this.sailing);
    this.lose();
  }

  /** Sends a frame to the app. */
  say(command: number, payload: ArrayLike<number> = []): void {
    if (this.silent) return;
    const frame = makeBoatFrame(command, payload);
    for (let i = 0; i < (this.twice ? 2 : 1); i++) {
      const length = this.inPieces ? PIECE : frame.length;
      for (let at = 0; at < frame.length; at += length) this.deliver(frame.subarray(at, at + length));
    }
  }

  /** The control commands that the boat was given, such as "PAUSE 1". */
  orders(since = 0): string[] {
    return namesOf(this.heard.filter(({ t, command }) => t >= since && command === Command.control));
  }

  /** Those of its orders that made it move, leaving out the first `after` frames. */
  moves(after = 0): string[] {
    return namesOf(this.heard.slice(after).filter(movesBoat));
  }

  private deliver(bytes: Uint8Array): void {
    const { link } = this;
    const text = btoa(String.fromCharCode(...bytes));
    setTimeout(() => link === this.link && this.page.rx(text), this.delay);
  }

  private sail(): void {
    for (let i = 0; i < this.pace; i++) {
      const reached = sail(this.state, TICK / 1000);
      if (reached && this.connected) this.say(reached.command, reached.payload);
    }
  }
}
