/** The page's next idle moment, after so many ms at the latest. WebKit tells of none: there it is whatever comes next. */
export const idleMoment = (longest?: number): Promise<unknown> =>
  new Promise((resolve) => {
    if ("requestIdleCallback" in window) requestIdleCallback(resolve, { timeout: longest });
    else setTimeout(resolve);
  });

/** Once the next frame has been drawn. */
export const afterFrame = (): Promise<unknown> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      // A timer that is due may come before it has been drawn, a message doesn't.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  });
