/** Tries the tablet's voice, and tells in the menu what became of it. */

import { query, setText } from "../base/dom";
import { texts } from "../texts";
import { Speaker } from "./speech";

/** The shell's speech needs a moment until it can say what it speaks. */
const ANSWERS_AFTER = 700;

export function testTabletVoice(): void {
  const words = texts.voice.tablet;
  const tell = (text: string) => setText(query("#vcTts"), text);
  Speaker.say(words.works);
  if (!Speaker.has()) {
    tell(words.none);
    return;
  }
  setTimeout(() => {
    const status = Speaker.status();
    const nameOf = (tag: string) => words.languages[tag] ?? tag;
    if (!status?.ready) tell(words.preparing);
    else if (status.used === Speaker.lang()) tell(words.speaks(nameOf(status.used)));
    else tell(words.otherLanguage(words.languages[status.used] ?? words.usual));
  }, ANSWERS_AFTER);
}
