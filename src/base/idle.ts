/** Waits for the page's next idle moment, `longest` ms at most. WebKit has no idle callbacks: there a timer stands in. */
export const idleMoment = (longest?: number): Promise<unknown> =>
  new Promise((resolve) => {
    if ("requestIdleCallback" in window) requestIdleCallback(resolve, { timeout: longest });
    else setTimeout(resolve);
  });

/** Resolves once the next frame has been painted. */
export const afterFrame = (): Promise<unknown> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      // A timer may run before the frame is painted; a message arrives after it.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  });
