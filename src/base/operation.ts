/**
 * What is called upwards in the house, from a room to those above it, or what several rooms add to; every other call is an
 * import. An operation is done by the one room that performs it. News have no performer: whoever wants to know follows them.
 * Both are joined in the rooms' set-up, in any order.
 */

export interface News<Args extends unknown[]> {
  (...args: Args): void;
  /** Adds a step that runs at each call with the same arguments. One that fails leaves the others running. */
  also(step: (...args: Args) => void): void;
}

export interface Operation<Args extends unknown[], Result> {
  (...args: Args): Result;
  /** Says who does it. A second performer is a mistake, and so is none once the app has started. */
  perform(work: (...args: Args) => Result): void;
  /** Adds a step that runs once it is done. */
  also(step: (...args: Args) => void): void;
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
  const done = news<Args>();
  const run = (...args: Args) => {
    const result = work(...args);
    done(...args);
    return result;
  };
  return Object.assign(run, {
    perform(performer: (...args: Args) => Result): void {
      if (!unperformed.delete(name)) throw new Error(`${name} has a performer already.`);
      work = performer;
    },
    also: done.also,
  });
}

export function news<Args extends unknown[] = []>(): News<Args> {
  const steps: ((...args: Args) => void)[] = [];
  const tell = (...args: Args) => {
    for (const step of steps) {
      try {
        step(...args);
      } catch (error) {
        console.warn("news:", error);
      }
    }
  };
  return Object.assign(tell, { also: (step: (...args: Args) => void) => void steps.push(step) });
}
