/**
 * Declares the browser search for TypeScript callers; null means that nothing was found.
 */
export function findChromium(): string | null;
export function findJourneysChromium(): string | null;
export function ensureChromium(): void;
export function findFirefox(): string | null;
export function findWebKit(): { driver: string; screen: string } | null;
