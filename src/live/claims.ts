/** Tells the browser's other pages which recordings are still running, or they would save them as cut off. */

const lockOf = (recording: string) => `qlm-recording ${recording}`;

/** The browser releases the lock when the page ends, also after a crash. Old shells and plain HTTP have no locks. */
export function claimRecording(recording: string): void {
  void navigator.locks?.request(lockOf(recording), { ifAvailable: true }, () => new Promise(() => {}));
}

export async function isClaimed(recording: string): Promise<boolean> {
  const locks = await navigator.locks?.query();
  return locks?.held?.some(({ name }) => name === lockOf(recording)) ?? false;
}
