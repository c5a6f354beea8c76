// @vitest-environment happy-dom
import { strFromU8, unzipSync } from "fflate";
import { expect, test, vi } from "vitest";
import { QDlg } from "../app/dialogs";
import { app } from "../app/state";
import { exportPoints, gpxOf, kmlOf, setUpExport } from "./export";
import { archiveOf } from "./kmz-file";

/** The child elements that the schemas of GPX 1.1 and KML 2.2 allow, in their order. */
const children: Record<string, string[]> = {
  gpx: ["metadata", "wpt", "rte", "trk", "extensions"],
  wpt: ["ele", "time", "magvar", "geoidheight", "name", "cmt", "desc", "src", "link", "sym", "type"],
  kml: ["Document"],
  Document: ["name", "visibility", "open", "description", "Style", "Placemark"],
  Placemark: ["name", "visibility", "open", "description", "styleUrl", "Point"],
  Point: ["extrude", "altitudeMode", "coordinates"],
};

/**
 * Besides being well-formed, each element must have only children from the table above, in the
 * table's order. An element without an entry there may have no child elements at all.
 */
const parse = (text: string) => {
  const page = new DOMParser().parseFromString(text, "application/xml");
  expect(page.querySelector("parsererror")).toBeNull();
  for (const element of page.querySelectorAll("*")) {
    // Turns children into their positions in the table: `name` and `desc` of a `wpt` give [4, 6],
    // which is sorted. The other way round, [6, 4] would fail. Repeated children such as two `wpt`
    // give equal numbers and pass.
    const places = [...element.children].map(({ tagName }) =>
      (children[element.tagName] ?? []).indexOf(tagName),
    );
    expect(places).toEqual(places.toSorted((a, b) => a - b));
    // The order alone would miss an unknown child that comes first, as [-1, 4] is sorted, too.
    expect(places).not.toContain(-1);
  }
  return page;
};

test("spots and the swim spot reach other tools, whatever is in their notes", () => {
  // The note has markup characters, quotes and the control character U+0007, which XML 1.0 forbids
  // even when escaped. It must vanish, while the others come out as entities.
  app.currentPins = [{ la: 48.1, lo: -17.25, d: 2.345, note: 'Log & "reeds" <deep>\u0007' }];
  app.swimSpot = { la: 48.2, lo: 17 };
  const points = exportPoints();
  const gpx = gpxOf(points);
  // Index 2, because the XML declaration and the `gpx` tag take the first two lines. The depth
  // 2.345 has one decimal in the name and two in the description.
  expect(gpx.split("\n")[2]).toBe(
    '<wpt lat="48.1000000" lon="-17.2500000"><name>QLM 1 · 2.3 m</name><desc>Log &amp; &quot;reeds&quot; &lt;deep&gt; · depth 2.35 m</desc></wpt>',
  );
  expect(parse(gpx).querySelectorAll("wpt")).toHaveLength(2);
  expect(gpx.endsWith("</gpx>\n")).toBe(true);
  const places = [...parse(kmlOf(points)).querySelectorAll("coordinates")].map(
    ({ textContent }) => textContent,
  );
  // Longitude stands before latitude here, unlike in the usual way of writing positions, and the
  // swim spot follows the pins.
  expect(places).toEqual(["-17.2500000,48.1000000,0", "17.0000000,48.2000000,0"]);
});

test("the same map and spots give the same archive, whenever it is saved", () => {
  const picture = new Uint8Array([1, 2, 3, 250]);
  // Zip entries carry a modification time. An archive stamped with the current clock would differ
  // between the two calls.
  const archiveAt = (time: string) => {
    vi.setSystemTime(time);
    return archiveOf("höhe", picture);
  };
  const archive = archiveAt("2026-05-17T05:00");
  expect(archiveAt("2027-01-01T12:00")).toEqual(archive);
  const files = unzipSync(archive);
  // The "ö" and the byte 250 show that text is stored as UTF-8 and the picture byte for byte.
  expect([strFromU8(files["doc.kml"]), files["mapa.png"]]).toEqual(["höhe", picture]);
});

test("the tablet gets the spots for its share sheet, and the angler reads when it refuses them", async () => {
  document.body.innerHTML = '<button id="pGpx"></button> <button id="pKml"></button>';
  setUpExport();
  const alert = vi.spyOn(QDlg, "alert").mockResolvedValue(true);
  const shareBegin = vi.fn(() => "file" as unknown as ShellFile);
  const shareChunk = vi.fn(() => true);
  vi.stubGlobal("QLM_NATIVE", true);
  vi.stubGlobal("AndroidShell", { shareBegin, shareChunk, shareEnd: () => true });
  document.getElementById("pGpx")!.click();
  // Waits, as the hand-over may go on after the click has returned.
  await vi.waitFor(() => expect(shareBegin).toHaveBeenCalledWith("qlm-miesta.gpx", "application/gpx+xml"));
  expect(alert).not.toHaveBeenCalled();

  vi.spyOn(console, "warn").mockImplementation(() => {});
  // From here on the shell refuses the data, which must end in the message and not in silence.
  shareChunk.mockReturnValue(false);
  document.getElementById("pKml")!.click();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledWith("Export failed."));
});
