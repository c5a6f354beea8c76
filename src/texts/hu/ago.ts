/** How long ago something was: "5 min" becomes "5 perce", for the ending belongs to the word. */

const words: Record<string, string> = { s: "másodperce", min: "perce", h: "órája", d: "napja" };

export const ago = (span: string) => span.replace(/[a-z]+$/, (unit) => words[unit] ?? unit);
