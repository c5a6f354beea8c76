/** Tells the pages of one browser which recordings are being made: those are not cut off. */

const lockOf = (recording: string) => `qlm-recording ${recording}`;

/** Ends with the page, however that ends. Old shells and plain HTTP have no locks. */
export function claimRecording(recording: string): void {
  void navigator.locks?.request(lockOf(recording), { ifAvailable: true }, () => new Promise(() => {}));
}

export async function isClaimed(recording: string): Promise<boolean> {
  const locks = await navigator.locks?.query();
  return locks?.held?.some(({ name }) => name === lockOf(recording)) ?? false;
}
