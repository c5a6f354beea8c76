/** For steps that may fail without the user needing to know: the error is logged, and the caller goes on. */

export function attempt<T>(what: string, run: () => T): T | undefined {
  try {
    return run();
  } catch (error) {
    console.warn(`${what}:`, error);
    return undefined;
  }
}
