// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { byId } from "../base/dom";
import { Cancelled, fetchWithProgress } from "./download";

test("the user can cancel a download over a connection that brings nothing", async () => {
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
  // The call above runs synchronously up to its first await, so heard(0, 0) has already passed the
  // cancel callback to the dialog when this click comes.
  byId("ldNo").click();
  await expect(download).rejects.toBeInstanceOf(Cancelled);
  expect(abort).toHaveBeenCalled();
});

test("several requests for the same scan share one download, which goes on while anybody waits for it", async () => {
  const requests: Waiting[] = [];
  class Waiting {
    onload = () => {};
    response = new Blob(["depths"]);
    status = 200;
    abort = vi.fn();
    open() {}
    send() {
      requests.push(this);
    }
  }
  vi.stubGlobal("XMLHttpRequest", Waiting);
  const leaving = new AbortController();
  const get = (signal?: AbortSignal) => fetchWithProgress("api?a=file&id=1", "", { signal, tell: () => {} });
  const [gone, ...staying] = [get(leaving.signal), get(), get()];
  // Three followers share the transfer; this takes one away, and the two left keep the request
  // from being aborted.
  leaving.abort();
  await expect(gone).rejects.toThrow();
  requests[0].onload();
  const answers = await Promise.all(staying);
  // A response body can be read only once: the first of the two gets a clone, the last the
  // response itself, and reading both proves it.
  expect(await Promise.all(answers.map((answer) => answer.text()))).toEqual(["depths", "depths"]);
  expect([requests.length, requests[0].abort.mock.calls.length]).toEqual([1, 0]);
  // The finished transfer has left the map of running downloads, so the same address begins a
  // second request.
  void get();
  expect(requests.length).toBe(2);
});
