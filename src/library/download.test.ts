// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { byId } from "../base/dom";
import { Cancelled, fetchWithProgress } from "./download";

test("whoever doesn't want to wait for a connection that says nothing ends the download", async () => {
  document.body.innerHTML = `<div id="notices"></div>
    <dialog id="loadDlg"><div id="ldBar"><i></i></div><p id="ldTxt"></p><button id="ldNo"></button></dialog>`;
  const abort = vi.fn();
  class Silent {
    open() {}
    send() {}
    abort = abort;
  }
  vi.stubGlobal("XMLHttpRequest", Silent);
  const download = fetchWithProgress("api?a=file&id=1", "Scan 1:");
  byId("ldNo").click();
  await expect(download).rejects.toBeInstanceOf(Cancelled);
  expect(abort).toHaveBeenCalled();
});
