/** The page's next idle moment, after so many ms at the latest. WebKit tells of none: there it is whatever comes next. */
export const idleMoment = (longest?: number): Promise<unknown> =>
  new Promise((resolve) => {
    if ("requestIdleCallback" in window) requestIdleCallback(resolve, { timeout: longest });
    else setTimeout(resolve);
  });
