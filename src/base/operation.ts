/**
 * Calls from a source folder to one above it, and calls that several folders add steps to; every other call is an import. An
 * operation has one performer, the function that does the work. News have only followers. Performers and followers are registered
 * during the set-up, in any order.
 */

export interface News<Args extends unknown[]> {
  (...args: Args): void;
  /** Adds a step that runs at each call with the same arguments. One that fails leaves the others running. */
  also(step: (...args: Args) => void): void;
}

export interface Operation<Args extends unknown[], Result> {
  (...args: Args): Result;
  /** Registers the performer. A second one is an error, and so is none once the app has started. */
  perform(work: (...args: Args) => Result): void;
  /** Adds a step that runs after the performer. */
  also(step: (...args: Args) => void): void;
}

const unperformed = new Set<string>();

/** The names of the operations that have no performer. */
export const withoutPerformer = (): string[] => [...unperformed];

/** Until the performer is registered, a call runs `idle`. */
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
