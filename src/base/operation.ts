/**
 * What is called upwards in the house, from a room to those above it, or what several rooms add to; every other call is an
 * import. An operation is done by the one room that performs it. News have no performer: whoever wants to know follows them.
 * Both are joined in the rooms' set-up, in any order.
 */

export interface News<Args extends unknown[], Result = void> {
  (...args: Args): Result;
  /** Adds a step that runs at each call, after the performer, with the same arguments. */
  also(step: (...args: Args) => void): void;
}

export interface Operation<Args extends unknown[], Result> extends News<Args, Result> {
  /** Says who does it. A second performer is a mistake, and so is none once the app has started. */
  perform(work: (...args: Args) => Result): void;
  /** Puts something around all of it, for every later call: a measurement. */
  around(wrap: (run: () => Result, ...args: Args) => Result): void;
}

const unperformed = new Set<string>();

/** Nobody does these: whoever calls them waits in vain. */
export const withoutPerformer = (): string[] => [...unperformed];

/** Until somebody performs it, a call gives what `idle` does. */
export function operation<Args extends unknown[], Result>(
  name: string,
  idle: (...args: Args) => Result,
): Operation<Args, Result> {
  unperformed.add(name);
  let work = idle;
  const steps: ((...args: Args) => void)[] = [];
  let run = (...args: Args) => {
    const result = work(...args);
    for (const step of steps) step(...args);
    return result;
  };
  return Object.assign((...args: Args) => run(...args), {
    perform(performer: (...args: Args) => Result): void {
      if (!unperformed.delete(name)) throw new Error(`${name} has a performer already.`);
      work = performer;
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

export function news<Args extends unknown[] = []>(): News<Args> {
  const steps: ((...args: Args) => void)[] = [];
  return Object.assign(
    (...args: Args) => {
      for (const step of steps) step(...args);
    },
    {
      also(step: (...args: Args) => void): void {
        steps.push(step);
      },
    },
  );
}
