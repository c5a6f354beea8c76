// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import type { LoadedScan } from "../scan/records";
import { renderScanList } from "../survey/scan-list";
import { addSonar, importDepths } from "./depths-first";

vi.mock("../live/build", () => ({ keepView() {} }));
vi.mock("../survey/rebuild", () => ({ rebuild() {}, rebuildAwaited: async () => true }));
// Each call puts a fresh scan object on the map. `importDepths` hands over a copy of the file
// without `qlmSon`, so its call gives "added" and no sonar; the later reading passes the file
// itself and gives "replaced".
vi.mock("../survey/import", () => ({
  importing: (run: () => unknown) => run(),
  async importFile({ qlmSon }: { qlmSon?: File }) {
    const scan = { name: "#1", on: true, sonar: qlmSon ? {} : null } as LoadedScan;
    app.scans = [scan];
    return { result: qlmSon ? "replaced" : "added", scan, notice: "" };
  },
}));

test("a scan can be hidden as soon as its sonar is there", async () => {
  document.body.innerHTML = '<div id="scans"></div>';
  const { signal } = new AbortController();
  const file = Object.assign(new File([""], "1.csv"), { qlmSon: new File([""], "1.son") });
  await importDepths({ id: "live:1", version: "1" }, file, { on: true, beside: true }, { signal });
  renderScanList();
  await addSonar(signal);
  // The test draws the list only before `addSonar`. The click reaches the new scan because
  // `addSonarTo` draws it again after a replacement.
  document.querySelector("input")!.click();
  expect(app.scans[0].on).toBe(false);
});
