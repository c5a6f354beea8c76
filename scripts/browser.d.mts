export function findChromium(): string | null;
export function findJourneysChromium(): string | null;
export function ensureChromium(): void;
