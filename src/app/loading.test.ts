// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { render } from "../base/dom";
import { endLoading, loadingDialog, showLoading } from "./loading";
import { notices } from "./message";
import { app } from "./state";

test("what is loaded doesn't cover the boat mode, also when that opens meanwhile", () => {
  render([notices(), loadingDialog()], document.body);
  const shown = () => [
    document.querySelector("dialog[open] #ldTxt")?.textContent,
    document.querySelector(".toast")?.textContent,
  ];
  showLoading("Scan 1/2");
  expect(shown()).toEqual(["Scan 1/2", undefined]);
  // The loading dialog is open at this point. With the boat mode on, the next step closes it and
  // stands in a toast without a time limit, so the same text moves from the first place to the
  // second.
  app.boatMode = true;
  showLoading("Scan 2/2");
  expect(shown()).toEqual([undefined, "Scan 2/2"]);
  // Even a success adds no toast here: the dialog is closed already, so `endLoading` returns right
  // after it has removed the toast of the last step.
  endLoading(true);
  expect(shown()).toEqual([undefined, undefined]);
});
