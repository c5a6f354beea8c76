/** Operations that a later room may extend: callers just call them, the room adds its step around what was there. */

export interface Extensible<Args extends unknown[], Result> {
  (...args: Args): Result;
  extend(wrap: (previous: (...args: Args) => Result) => (...args: Args) => Result): void;
}

export function extensible<Args extends unknown[], Result>(
  first: (...args: Args) => Result,
): Extensible<Args, Result> {
  let current = first;
  const operation = (...args: Args) => current(...args);
  operation.extend = (wrap: (previous: (...args: Args) => Result) => (...args: Args) => Result) => {
    current = wrap(current);
  };
  return operation;
}
