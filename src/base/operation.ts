/**
 * Operations that rooms call across the house. One room performs an operation, others may add a step that follows it.
 * Both happen in the rooms' set-up, in any order; until then a call does nothing, or gives what the declaration says.
 * So an early subject reaches a later one without importing it.
 */

export interface Operation<Args extends unknown[], Result> {
  (...args: Args): Result;
  /** Says who does it. A second performer is a mistake. */
  perform(work: (...args: Args) => Result): void;
  /** Adds a step that runs after the performer, with the same arguments. */
  also(step: (...args: Args) => void): void;
  /** Puts something around all of it, for every later call: a measurement. */
  around(wrap: (run: () => Result, ...args: Args) => Result): void;
}

export function operation<Args extends unknown[], Result>(
  idle: (...args: Args) => Result,
): Operation<Args, Result> {
  let performer: ((...args: Args) => Result) | null = null;
  const steps: ((...args: Args) => void)[] = [];
  let run = (...args: Args) => {
    const result = (performer ?? idle)(...args);
    for (const step of steps) step(...args);
    return result;
  };
  return Object.assign((...args: Args) => run(...args), {
    perform(work: (...args: Args) => Result): void {
      if (performer) throw new Error("This operation has a performer already.");
      performer = work;
    },
    also(step: (...args: Args) => void): void {
      steps.push(step);
    },
    around(wrap: (run: () => Result, ...args: Args) => Result): void {
      const inner = run;
      run = (...args) => wrap(() => inner(...args), ...args);
    },
  });
}
