/** Prevents line breaks between a figure and its unit, and within "Wi-Fi". */

const UNIT = /(\d) (?=(?:[ckm]?m[²³]?|ft²?|ha|%|°[CF]|hPa|m\/s|km\/h|kg|s|mp|min|perc|h)(?![\p{L}\d]))/gu;
const NO_BREAK = "\u00a0";
const JOINER = "\u2060";

export const unbroken = (text: string) =>
  text.replace(UNIT, `$1${NO_BREAK}`).replaceAll("Wi-Fi", `Wi-${JOINER}Fi`);

/** Call it after rendering. The texts in the tables stay as they are, because they are also compared, copied and spoken. */
export function keepTogether(shown: Element): void {
  const words = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT);
  while (words.nextNode()) {
    const node = words.currentNode as Text;
    const text = unbroken(node.data);
    if (text !== node.data) node.data = text;
  }
}
