/** What a word can do: in the menu, as the tablet's reply, and while it counts down to it. */
interface FunctionTexts {
  /**
   * The one text that is required. `talk` has nothing else, because it only answers and there is
   * no action to confirm or count down.
   */
  t: string;
  /**
   * A whole sentence in the first person, as if the boat were speaking. It is missing for `talk`,
   * so code that reads it has to cope with undefined.
   */
  say?: string;
  /**
   * A phrase without a full stop, so that a time can follow it: “Delivering” becomes “Delivering
   * in 5 seconds” through `announced`. In `functions` only the trips (`go`, `home`) and the
   * releases (`left`, `right`, `hooks`) have one; the others, `stop` among them, leave it
   * undefined.
   */
  lab?: string;
}

/**
 * In `functions`, `satisfies` checks each entry as it is written, so a misspelt field is an error.
 * The `as` after it then gives every entry the same type, which lets `say` and `lab` be read on
 * any key even where an entry leaves them out. The fourteen names are listed by hand: a new
 * function needs its entry and its name in that list, or its key can't be read with types.
 * `tablet.languages` is typed for any string, yet holds five tags, so another tag gives undefined
 * at run time. Placeholders such as `{bat}` are plain text here and must be kept exactly.
 */
export const voice = {
  button: "Voice",
  tip: "Voice control (beta) – tap = turn listening on / off",
  listeningLive: "Listening · LIVE",
  listeningTest: "Listening · TEST",
  functions: {
    talk: { t: "Conversation – only answers" },
    stop: { t: "Stop – halt the boat", say: "I am stopping the boat" },
    go: {
      t: "Deliver – to the open point",
      say: "I am on my way to the point",
      lab: "Delivering",
    },
    home: { t: "Return home", say: "I am returning home", lab: "Sending the boat home" },
    left: {
      t: "Release the left hopper",
      say: "I released the left hopper",
      lab: "Releasing the left hopper",
    },
    right: {
      t: "Release the right hopper",
      say: "I released the right hopper",
      lab: "Releasing the right hopper",
    },
    hooks: {
      t: "Release hooks (Doroz: hopper)",
      say: "I released the hooks",
      lab: "Releasing the hooks",
    },
    leds_off: { t: "Turn the lights off", say: "I turned the lights off" },
    leds_on: { t: "Turn the lights on", say: "I turned the lights on" },
    stealth_on: { t: "Turn stealth (quiet mode) on", say: "I turned stealth on" },
    stealth_off: { t: "Turn stealth off", say: "I turned stealth off" },
    hold: { t: "Hold position on/off", say: "I switched position hold" },
    pause: { t: "Pause / resume", say: "I switched the pause" },
    sonar: { t: "Sonar on/off", say: "I switched the sonar" },
  } satisfies Record<string, FunctionTexts> as Record<
    | ("talk" | "stop" | "go" | "home" | "left" | "right" | "hooks")
    | ("leds_off" | "leds_on" | "stealth_on" | "stealth_off" | "hold" | "pause" | "sonar"),
    FunctionTexts
  >,
  /** For the hooks of a boat that has a hopper instead. */
  hopper: { say: "I released the hopper", lab: "Releasing the hopper" },
  alreadyOn: "It is already on.",
  alreadyOff: "It is already off.",
  finishChoosing: "Finish choosing the point on the map.",
  openPoint: "Open a point first: the “Send the boat to a point” window must be open.",
  notConnected: "Voice: the boat is not connected.",
  // The reason is appended as it comes, with no full stop after it, so it should read well as the
  // end of a sentence.
  failed: (reason: string) => `The voice command failed: ${reason}`,
  notSaved: "Voice commands could not be saved (memory full?).",
  noMicrophone: "The microphone could not be turned on – allow it for the app in the Android settings.",
  noMicrophoneInBrowser: "The microphone could not be turned on – allow it for this page in the browser.",
  nothingRecorded: "I heard a word, but you have no commands recorded.",
  // The percentage is printed as given, without scaling or rounding: 87 reads “match 87 %”, while
  // 0.87 would read “match 0.87 %”. The caller has to pass a rounded figure out of a hundred.
  match: (name: string, percent: number) => `Recognised: “${name}” (match ${percent} %)`,
  // For a word that resembled a command but fell short of the required match. It takes the same
  // scale as `match`, so the two figures can be compared.
  nearMiss: (name: string, percent: number) =>
    `I heard something like “${name}”, but not precisely enough (match ${percent} %).`,
  // States that nothing was executed, so it is true only in test mode. “home” with “Return home”
  // gives “TEST: “home” → Return home (not executed, test mode)”.
  test: (name: string, action: string) => `TEST: “${name}” → ${action} (not executed, test mode)`,
  // The short form of `match`, for where the percentage isn't wanted.
  recognised: (name: string) => `Recognised: ${name}`,
  tapToCancel: "Tap here to cancel.",
  // Needs a word that really cancels, since the user is told to say it. Where there is none,
  // `tapToCancel` offers the tap alone.
  sayToCancel: (word: string) => `Say “${word}” or tap here to cancel.`,
  // The action comes first and opens the sentence, so it needs a capital, as the `lab` texts have:
  // “Returning” with 5 would give “Returning in 5 seconds”.
  announced: (action: string, seconds: number) => `${action} in ${seconds} seconds`,
  cancelled: "Voice command cancelled.",
  liveAsk:
    "Turn on LIVE mode? Voice commands will then really be executed and the boat may move BY ITSELF or release the bait. Try them in test mode first.",
  liveOk: "Turn on live",
  nameFirst: "First type the command word.",
  recording: {
    // The name is the typed label of the command and not what was heard; recognition goes by the
    // recorded voice.
    title: (name: string) => `Recording the word “${name}”`,
    hint: "Vary the distance from the tablet (1 to 4 m), the loudness and the tone.",
    // The first recording is the measure for the later ones, so a poor first take makes good
    // repeats sound different. The message asks for the same word again.
    different: (name: string) =>
      `That sounded different from the first recording – try saying “${name}” again.`,
    // Confirms one take and asks for the next in the same message, so it doesn't suit the last
    // take; `recorded` closes the series.
    again: (name: string) => `Recorded. Say “${name}” again.`,
    // The count is put in as given: “home” with 10 takes ends in “is recorded (10×)”. The advice
    // on the settings screen also promises ten, so that text must follow if the number changes.
    recorded: (name: string, takes: number) => `The word “${name}” is recorded (${takes}×).`,
  },
  tablet: {
    works: "The tablet voice works.",
    none: "The tablet voice is not available in this version of the app. Install a newer APK.",
    preparing: "The tablet voice is getting ready, try again.",
    // Expects a readable name and not a tag: “Slovak” and not “sk-SK”. `usual` starts in lower
    // case because it has to fit in this place too.
    speaks: (language: string) => `Tablet voice: ${language}.`,
    // The argument is the language the tablet falls back to, not the one asked for. Passing the
    // requested one would turn the message into its opposite.
    otherLanguage: (language: string) =>
      `The requested voice language is not installed on the tablet, it speaks: ${language}. Download it in the Android settings (Text-to-speech → Google → Install voice data).`,
    usual: "the default voice",
    languages: {
      "sk-SK": "Slovak",
      "cs-CZ": "Czech",
      "en-US": "English",
      "hu-HU": "Hungarian",
      "de-DE": "German",
    } as Record<string, string>,
  },
  screen: {
    title: "Voice control (beta)",
    about:
      "Record your own words and assign Autopilot functions to them. It works without internet; the microphone is used only while control is enabled and the app is in the foreground.",
    on: "Enable voice control",
    live: "Live mode (commands are really executed)",
    say: "Voice replies (the tablet speaks)",
    test: "Test voice",
    testMode: "Test mode: words are only recognised, nothing is sent to the boat.",
    label:
      "The typed name is only a label – your recorded voice is recognised, not the text. If you say the word differently, record it again.",
    add: "Add command",
    least: "Minimum match",
    strictness: "Recognition strictness",
    looser: "Looser",
    standard: "Standard",
    stricter: "Stricter",
    advice:
      "Choose words that are easy to tell apart (not “left” and “right”). Each word is recorded 10×: record at the water and vary the distance from the tablet (1 to 4 m), the loudness and the tone, so the app learns how you normally say it.",
    empty: "You have no commands yet. Tap “Add command”.",
    word: "Command word",
    function: "What the word does",
    mode: "When it is done",
    modes: { now: "Immediately", count: "With 5 s countdown" },
    reply: "Say",
    replyText: "Reply of the tablet",
    record: "Record",
    recordAgain: "Record again",
    delete: "Delete",
    // Quoting the name shows which command is about to go, as several can be in the list.
    deleteAsk: (name: string) => `Delete the command “${name}”?`,
    // A fragment in lower case, the counterpart of `notRecorded`, which covers a command without
    // takes.
    recorded: (takes: number) => `recorded (${takes}×)`,
    notRecorded: "not recorded yet",
  },
  announcements: {
    title: "Voice announcements",
    on: "Enable voice announcements",
    works: "The tablet voice works. The boat battery is at {bat} percent.",
    try: "Try",
    voice: "Voice",
    usualVoice: "Tablet default voice",
    online: "online",
    pitch: "Voice pitch",
    pitches: ["Very deep", "Deep (more male-sounding)", "Normal", "Higher"],
    rate: "Speech speed",
    rates: ["Slower", "Normal speed", "Faster"],
    test: "Test voice",
    intro:
      "The tablet says aloud what has happened, also while voice commands are off. You can change the texts and use {bat} (boat battery in %), {ctl} (controller battery in %), {tab} (tablet battery in %), {dosah} (how many km the boat's battery will last) and {km} (the boat's total km) in them.",
  },
  /** What is announced: in the settings, and the usual words. */
  events: {
    start: {
      label: "App start (tablet status)",
      text: "Hello, the tablet is at {tab} percent battery.",
    },
    hello: {
      label: "Boat connected – greeting and status",
      text: "Hello, I am here. The tablet is at {tab} percent, the controller at {ctl} percent and the boat at {bat} percent. The range is about {dosah} kilometres.",
    },
    home: {
      label: "The boat arrived home",
      text: "I am home. The boat battery is at {bat} percent.",
    },
    L: { label: "Left hopper released", text: "I released the left hopper." },
    R: { label: "Right hopper released", text: "I released the right hopper." },
    H: { label: "Hooks released", text: "I released the hooks." },
    hopper: { label: "Hopper released", text: "I released the hopper." },
    done: { label: "Delivery finished (everything released)", text: "The delivery is finished." },
    scan: { label: "Scan finished", text: "The scan is finished." },
    lost: {
      label: "Connection to the boat lost",
      text: "Attention, I lost the connection to the boat.",
    },
    back: { label: "Connection to the boat is back", text: "The connection to the boat is back." },
    bat: {
      label: "Low boat battery (below 25 %)",
      text: "Attention, the boat battery is low, {bat} percent.",
    },
  },
  hello: "Hello",
  word: "word",
  done: "Done",
  // A prompt for a first attempt; `recording.again` and `recording.different` are the ones that
  // ask for a repeat.
  sayIt: (name: string) => `Say “${name}”`,
  // Names the word that was taken as conversation, so no action is mentioned, unlike in `test` or
  // `countdown`.
  conversation: (name: string) => `Conversation: “${name}”`,
  // The compact form of `announced`: “Delivering” with 5 gives “Delivering in 5 s…”. It has to be
  // built anew for each second that is shown.
  countdown: (action: string, seconds: number) => `${action} in ${seconds} s…`,
  /** Spoken where a figure isn't known. */
  unknown: { battery: "an unknown", distance: "an unknown number of", range: "an unknown number of" },
};
