/**
 * How well the recognisers hear: people of voices that the base model never heard record their commands, ten takes each, and
 * say them again, in calm, wind and waves; then a thousand other things are said. Both recognisers get the same sound, as
 * from a microphone.
 */

import { existsSync, readFileSync } from "node:fs";
import "@tensorflow/tfjs-backend-wasm";
import { io, setBackend } from "@tensorflow/tfjs-core";
import { type Examples, NOISE } from "../src/voice/examples";
import { calib, classify, norm, type VoiceCandidate } from "../src/voice/keywords";
import { type Learnt, Network } from "../src/voice/network";
import { PictureStream, pictureOfWord } from "../src/voice/pictures";
import { stream } from "../src/voice/segmenter";
import { dice, inRoom, loudness, type Noise, noise, RATE, speak } from "../test/sounds";

const PEOPLE = ["sk+m3", "sk+f2", "cs+Andy", "de+f4", "hu+Mike", "hu+linda"];
const COMMANDS = ["stop", "domov", "vypusti", "ľavá", "pravá", "háčiky", "svetlá", "ticho", "držať", "pauza"];
/** These neither move the boat nor drop its bait. */
const HARMLESS = new Set(["stop", "svetlá", "ticho"]);
const OTHERS: Record<string, string> = {
  "other words and gusts":
    "kapor voda pozor zabral podberák stojan dobrý večer kde je pivo máme rybu počkaj chvíľu tam rohy ďakujem prosím " +
    "teraz neviem hostia motor topí kamarát zajtra sendvič mesiac počasie kaša batéria slnko chata navijak otec",
  "words that sound like a command":
    "vľavo stôl pravda doma vypi pauze stopa hlava tráva svet tisíc háčik drž",
};
const TAKES = 10;
const AGAIN = 4;

/**
 * One generator serves the whole run, so an additional draw anywhere changes the sounds made after
 * it.
 */
const random = dice(7);
const between = (low: number, high: number) => low + (high - low) * random();

/** Nobody says a word twice in the same way, or from the same distance. */
const say = (voice: string, texts: readonly string[]) =>
  speak(
    voice,
    texts.map((text) => ({
      text: text + [".", "!", "."][Math.floor(3 * random())],
      speed: between(82, 122),
      pitch: between(-15, 15),
    })),
  ).map((sound) => inRoom(sound, random));

interface Surroundings {
  /**
   * Also the key under which `record` finds the background in `noises`.
   */
  noise: Noise;
  /** Decibels of the voice above the noise, from the farthest and the nearest speaker. */
  above: [number, number];
}
/** From one to four metres away. */
const CALM: Surroundings = { noise: "calm", above: [23, 35] };
/**
 * Equal bounds give the same distance to the noise for each sound.
 */
const WIND: Surroundings = { noise: "wind", above: [10, 10] };
const SURROUNDINGS: [string, Surroundings][] = [
  ["in calm", CALM],
  ["in wind, 20 dB below the voice", { noise: "wind", above: [20, 20] }],
  ["in wind, 10 dB", WIND],
  ["in waves, 10 dB", { noise: "water", above: [10, 10] }],
];

/**
 * Made once for all people; `record` starts somewhere in them and begins again at their end.
 */
const noises = { calm: noise("calm", 60), wind: noise("wind", 60), water: noise("water", 60) };
/** The microphone's gain follows the noise, so the voice is what changes. */
const NOISE_LEVEL = 0.02;

/** Each sound with half a second before it and a second after it; together they are one recording. */
function record(sounds: readonly Float32Array[], { noise, above }: Surroundings): Float32Array[] {
  const background = noises[noise];
  // The position runs on from sound to sound, so the noise has no break where one recording ends
  // and the next begins.
  let at = Math.floor(random() * background.length);
  return sounds.map((sound) => {
    // Brings the voice to the wanted level whatever its own loudness: 20 dB above 0.02 is 0.2, so
    // a sound of loudness 0.1 gets a gain of 2. For silence the 1 avoids a division by zero.
    const gain = (NOISE_LEVEL * 10 ** (between(...above) / 20)) / (loudness(sound) || 1);
    const whole = new Float32Array(sound.length + 1.5 * RATE);
    for (let i = 0; i < whole.length; i++) whole[i] = NOISE_LEVEL * background[at++ % background.length];
    // RATE has to be even, as a typed array ignores writes to a fractional index.
    for (let i = 0; i < sound.length; i++) whole[i + RATE / 2] += gain * sound[i];
    return whole;
  });
}

/**
 * After `record` has added its second and a half, each of these is two seconds of bare noise.
 */
const quiet = (count: number) => Array.from({ length: count }, () => new Float32Array(RATE / 2));

/** Plays the recordings to a recogniser that listens all the time, and gives what it heard in each. */
function hear<T>(
  recordings: readonly Float32Array[],
  listen: (heard: (what: T) => void) => (sound: Float32Array) => void,
) {
  // The callback writes to whichever list is current, so the recogniser must report while the
  // sound is pushed; something reported later would count for the next recording. The second of
  // noise after each word gives it time to notice the end.
  let heard: T[] = [];
  const push = listen((what) => heard.push(what));
  // One listener hears all recordings in order and keeps its state between them, as it would at a
  // microphone.
  return recordings.map((sound) => {
    heard = [];
    push(sound);
    return heard;
  });
}

type Recogniser = (recordings: Float32Array[]) => string[][];

const words = (recordings: Float32Array[]) =>
  hear(recordings, (heard: (word: Float32Array[]) => void) => {
    // Templates and heard words both come through here, and so are cut and normalised alike.
    const segmenter = stream((frames) => heard(norm(frames)));
    // A microphone begins with digital silence.
    segmenter.push(new Float32Array(0.035 * RATE));
    return (sound) => segmenter.push(sound);
  });

/** With the strictness and the least match that the user has set. */
function keywords(takes: Map<string, Float32Array[]>, strictness: number, least: number): Recogniser {
  // The takes go through the same segmenter, so one may yield no template, or several; the
  // threshold is calibrated from what was found.
  const commands: VoiceCandidate[] = [...takes].map(([id, recordings]) => {
    const tpls = words(recordings).flat();
    return { id, tpls, thr: calib(tpls) };
  });
  return (recordings) =>
    words(recordings).map((heard) =>
      heard.flatMap((word) => {
        const match = classify(word, commands, strictness);
        // A smaller ratio is a better match: a least match of 0.25 lets ratios up to 0.75 pass,
        // and 0.15 lets them go up to 0.85. What fails leaves no entry.
        return match?.ok && match.ratio <= 1 - least ? [match.id] : [];
      }),
    );
}

async function neural(network: Network, takes: Map<string, Float32Array[]>): Promise<Recogniser> {
  const examples: Examples = new Map([...takes].map(([id, sounds]) => [id, sounds.map(pictureOfWord)]));
  // Three silences in each of the four surroundings give twelve examples of noise, so the network
  // has something to choose when nobody speaks.
  const shore = SURROUNDINGS.flatMap(([, surroundings]) => record(quiet(3), surroundings));
  examples.set(NOISE, shore.map(pictureOfWord));
  const learnt: Learnt = await network.learn(examples, () => {});
  return (recordings) => {
    // All people share one network, so what this person taught it has to be put back before
    // listening.
    network.recall(learnt);
    return hear(recordings, (heard: (id: string) => void) => {
      const pictures = new PictureStream((picture) => {
        const scores = network.score(picture);
        // Positions in the scores match those in the labels, so indices are sorted instead of the
        // scores.
        const order = [...learnt.labels.keys()].sort((a, b) => scores[b] - scores[a]);
        const [best, second] = order;
        const id = learnt.labels[best];
        // The best must reach 0.8 and lead by 0.25: 0.85 against 0.1 passes, 0.75 against 0.05
        // doesn't. `takes.has` drops the noise, which was learnt as a label but is no command.
        if (scores[best] >= 0.8 && scores[best] - scores[second] >= 0.25 && takes.has(id)) heard(id);
      });
      return (sound) => pictures.push(sound);
    });
  };
}

async function loadNetwork(): Promise<Network | null> {
  const folder = process.env.VOICE_MODEL ?? "public/lib/tfvoice";
  // Without a model the run goes on, and the tables simply lack the neural column.
  if (!existsSync(`${folder}/model.json`)) return null;
  await setBackend("wasm");
  const model: io.ModelJSON = JSON.parse(readFileSync(`${folder}/model.json`, "utf8"));
  return Network.load(
    await io.getModelArtifactsForJSON(model, async ([{ paths, weights }]) => {
      // The copy has a buffer of exactly the file's size, whereas that of a Node `Buffer` may
      // belong to a larger pool.
      const parts = paths.map((path) => Uint8Array.from(readFileSync(`${folder}/${path}`)).buffer);
      return [weights, parts];
    }),
  );
}

const network = await loadNetwork();
const people = await Promise.all(
  PEOPLE.map(async (voice) => {
    // The commands are taught in calm alone; the other surroundings come up only when they are
    // said again, apart from the neural recogniser's examples of noise.
    const takes = new Map(
      COMMANDS.map((id) => [id, record(say(voice, Array(TAKES).fill(id)), CALM)] as const),
    );
    // The same takes teach each recogniser. Spreading null adds nothing, so `neural` is there only
    // with a network.
    const recognisers: Record<string, Recogniser> = {
      keywords: keywords(takes, 1, 0.25),
      "keywords, loosest": keywords(takes, 0.8, 0.15),
      ...(network && { neural: await neural(network, takes) }),
    };
    return { voice, recognisers };
  }),
);
const names = Object.keys(people[0].recognisers);

/**
 * Counts recordings, not words heard. One can count in both: "stop" heard as "stop" and "domov" is
 * heard and also wrong.
 */
class Count {
  heard = 0;
  wrong = 0;
}
const percent = (part: number, whole: number) => `${((100 * part) / whole).toFixed(1)} %`;
const line = (name: string, cells: string[]) =>
  console.log(name.padEnd(38) + cells.map((cell) => cell.padStart(20)).join(""));

console.log(
  `\n${PEOPLE.length} people say each of ${COMMANDS.length} commands ${AGAIN} times: heard, and taken for another one\n`,
);
line("", names);
for (const [name, surroundings] of SURROUNDINGS) {
  const counts = names.map(() => new Count());
  for (const { voice, recognisers } of people) {
    // Mixed, so that the takes of one command don't follow each other.
    const said = COMMANDS.flatMap((id) => Array<string>(AGAIN).fill(id)).sort(() => random() - 0.5);
    const recordings = record(say(voice, said), surroundings);
    // Made once, outside this loop, so that the recognisers are compared on identical sound.
    for (const [i, recogniser] of names.entries()) {
      // Recordings, answers and `said` stay in the same order, so `k` ties an answer to its
      // command.
      for (const [k, heard] of recognisers[recogniser](recordings).entries()) {
        if (heard.includes(said[k])) counts[i].heard++;
        if (heard.some((id) => id !== said[k])) counts[i].wrong++;
      }
    }
  }
  // 6 people, 10 commands and 4 times make 240, the whole for both percentages.
  const said = PEOPLE.length * COMMANDS.length * AGAIN;
  line(
    name,
    counts.map(({ heard, wrong }) => `${percent(heard, said)}, ${percent(wrong, said)}`),
  );
}

console.log("\nTaken for a command, and for one that moves the boat\n");
for (const [group, list] of Object.entries(OTHERS)) {
  // Split at spaces, so these are single words and none is a phrase.
  const texts = list.split(" ");
  const fired = names.map(() => 0);
  const moved = names.map(() => 0);
  let all = 0;
  for (const [i, { voice, recognisers }] of people.entries()) {
    // Two places on in the list, and from its start again at the end; with six people that is
    // never the speaker's own voice.
    const stranger = people[(i + 2) % people.length].voice;
    const said = [
      ...say(voice, texts),
      ...say(voice, texts),
      ...say(stranger, texts),
      ...say(stranger, texts),
    ];
    // Besides the four sayings of each text there is one recording of bare wind for it. The 13
    // words like commands thus make 65 recordings a person, 390 in all.
    const recordings = [...record(said, CALM), ...record(quiet(texts.length), WIND)];
    all += recordings.length;
    for (const [k, name] of names.entries()) {
      for (const heard of recognisers[name](recordings)) {
        if (heard.length) fired[k]++;
        // A part of those counted in `fired`: a false "stop" counts there and not here.
        if (heard.some((id) => !HARMLESS.has(id))) moved[k]++;
      }
    }
  }
  line(
    `${all} ${group}`,
    names.map((_, k) => `${fired[k]}, ${moved[k]}`),
  );
}
