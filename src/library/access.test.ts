// @vitest-environment happy-dom

import { expect, test } from "vitest";
import { session } from "../app/session";
import { render } from "../base/dom";
import { guestBox } from "./access";

// The javascript: address parses as a URL but isn't http or https, so operatorEntry's address
// replaces it; index.html is resolved against the page's own folder.
test("a guest's links lead to this service, also in a folder of the club's site", () => {
  location.href = "https://club.example/map/en.html";
  session.QLM_GUEST = { reg: "javascript:alert(1)", login: "index.html" };
  render(guestBox(), document.body);
  const links = [...document.querySelectorAll("a")].map(({ href }) => href);
  expect(links).toEqual(["https://club.example/map/app", "https://club.example/map/index.html"]);
});
