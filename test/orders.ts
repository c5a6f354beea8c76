import type { Page } from "playwright-core";

declare global {
  interface Window {
    /** What the boat was told to do. */
    orders: string[];
  }
}

/** From now on `window.orders` has each order to the boat: its code, and whether it switches on. */
export const noteOrders = (page: Page) =>
  page.evaluate(() => {
    window.orders = [];
    const link = window.DozirizArer!;
    const send = link.send!;
    link.send = (hex) => {
      if (hex.startsWith("16ac")) window.orders.push(hex.slice(6, 10));
      send(hex);
    };
  });
