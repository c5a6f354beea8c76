/** Code outside the app drives it by the published objects, as from a console. */

import { expect, test } from "vitest";
import { lakeShown, visit } from "./browser";
import { browser, service, startTogether } from "./together";

startTogether();

/** Other screens call them by these names. */
const operations = {
  Auto: `connect disconnect autoTick onRx onFrame onState fired act renderCtl renderHopperUI sonar sonarEnsure setBeam
    sendBeam open close renderBat linkChips tabBat swath spacing planDepth gen gen0 est hint clearScan setDrawing sendRoute send start
    autoStartClick stop halt setBoat onWp progress renderProg scanCheck scanEnd scanDone resumeRest homeAfterStop homeCheck`,
  QLMGo: `set open quick send cancel wps info msg depthAt dflt preset backSync pick tick onFired finish`,
  QLMEd: `begin end ok tap grab drag txt syncRoute polyGen ctr up`,
  QLMAutoMap: `init req draw status save toast fr geoStart geoStop pos down move up rectHandles origin xy ll toS toW setFollow
    zoomAt setWorld tiles depth hard depthCanvas hardCanvas`,
  QLMLive: `batch fix nmea start resume record stop persist file parseLiveCsv build merge mapFollow render sonar sonarCol drawEchoCol
    redrawEcho hRange sonRec sonObj sonFile renderSoon after depthOk noNmeaFb colImg colMarks flushEcho drawScale echoTap
    fishDetect fishShape fishFound fishOk dsCol dsRaw dsShow dsApply dsRedraw dsHide dsInfo dsStat`,
  QLMBat: `rate learned pos bat plan warn`,
  QLMSim: `start stop end rx send hb fire step sub xy depth depthAt hardAt weedAt world echo loadRef buildRef indexRef
    nearCol2 echoRef`,
  QLMBoat: `onConnect rx`,
  QLMWifi: `ssid on`,
  QLMBeep: `unlock pick play home tone fish`,
  QLMTts: `say has voices status set save ev`,
  QLMQV: `show hide top split side closeSides tick sync setv`,
  QLMNight: `set icons`,
  QLMHome: `skip show hide go`,
  QLMExport: `fmt title cont nums sleep stamp nat out mapImg contourDraw numsDraw legend withLegend fit viewCard viewDraw
    card cardDark with3d shot3d png video box pdf jpg pdfOut run`,
  "QLMNavod.Navod": `open show close load`,
  "QLMNavod.Tour": `steps start go place end`,
  "QLMMap.Sess": `init save get cur pinsOf here dist fmt info create ensure touch addScan saveRect label hide startup
    tryStart auto tick open dialog migrate loadScans askOld scansDlg joinPick scanInfo showScan bait`,
  "QLMMap.Home": `ref saved ready need check set`,
  "QLMMap.HomeStore": `all near put`,
  "__qlm.Zones": `load save at seg routeBad deny watch dlg loc xy inside cross`,
  "__qlm.Back": `mode saved R route heading arc build run sync`,
  "__qlm.Guard": `res busy home check dlg go linkLost linkBack`,
  "__qlm.RideLog": `q push add lost key save load`,
  "__qlm.Mil": `load begin end rx ask today km hrs render ls`,
  "__qlm.UpQ": `get put add drop done mark auto run`,
  "__qlm.MapDL": `urls fetchAll online txty st put haveDetail warnBox warn pos pill lakes auto`,
  "__qlm.ScanNo": `g ensure of`,
  QLM_LAKES: `list fmtKm setName dlg`,
  QLM_PLACE: `base url mapsUrl copy share maps`,
  QLM_L3: `set setMode tick msg init size reset legend build boatUpd loop hAdd hIngest hDil hAt`,
  QLM_VE: `init fft frame frames trim norm fix dtw score calib classify stream`,
  QLM_VN: `base load count persist record overlay train startListen stopListen onScores learn idleTrain ui init`,
  QLM_VOICE: `start stop onUtt logU heard bubble fire countdown cancel beep setOn setLive ui render record
    exec reply testSay speak ttsTest recOpen recAdd recCount recMsg recCancel recClose init`,
};
const names = Object.entries(operations).flatMap(([owner, list]) =>
  list.split(/\s+/).map((name) => `${owner}.${name}`),
);

test("everything that other screens call is there", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.waitForFunction(() => "QLM_VN" in window);
  const missing = [];
  for (const name of names) {
    const kind = await page.evaluate(`typeof ${name}`).catch(String);
    if (kind !== "function") missing.push(`${name}: ${kind}`);
  }
  expect(missing).toEqual([]);
});

test("what is asked of the lake is answered", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  const answers = await page.evaluate(async () => {
    const { Auto, QLMEd, QLMAutoMap: map, QLMLive, QLMMap, __qlm } = window;
    const { Sess } = QLMMap;
    const { Back, Guard, RideLog, Zones } = __qlm;
    Auto.open();
    QLMEd.begin("zone");
    for (const [x, y] of [
      [0, 0],
      [40, 0],
      [40, 40],
    ] as const)
      QLMEd.tap(map.toS(x, y));
    Zones.list = [{ id: 1, name: "Reeds", pts: QLMEd.pts!.map(({ lat, lon }) => [lat, lon]) }];
    QLMEd.end(true);
    const [inside, outside] = [map.ll(30, 10), map.ll(-30, 10)];
    const id = Sess.create();
    Sess.addScan("live:1");
    Sess.scansDlg();
    const isOpen = !document.querySelector<HTMLElement>("#sessDlg")!.hidden;
    Sess.hide();
    return {
      swath: Auto.swath(3).toFixed(2),
      zone: [Zones.at(inside.lat, inside.lon)?.name, Zones.at(outside.lat, outside.lon)],
      refused: Zones.routeBad([
        { ...outside, action: 0 },
        { ...inside, action: 4 },
      ]).includes("Reeds"),
      place: [Sess.cur()?.id === id, Sess.cur()?.scans, Sess.get("none")],
      dialog: [isOpen, document.querySelector<HTMLElement>("#sessDlg")!.hidden],
      back: [Back.mode(), Back.R(), Back.arc(outside, inside, [0, 1])?.every(({ lat }) => lat > 48)],
      guard: [Guard.res(), Guard.busy(), Guard.home()],
      day: RideLog.key().length,
      samples: QLMLive.parseLiveCsv("names\n48.1,17.2,3.5,12,1000").map(({ d }) => d),
      shown: QLMLive.set.pal,
    };
  });
  expect(answers).toEqual({
    swath: "2.61",
    zone: ["Reeds", null],
    refused: true,
    place: [true, ["live:1"], undefined],
    dialog: [true, true],
    back: ["classic", 5, true],
    guard: [8, false, null],
    day: 13,
    samples: [3.5],
    shown: "raymarine",
  });
});

test("single steps take and give what they always did", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.waitForFunction(() => "QLM_VN" in window);
  const answers = await page.evaluate(async () => {
    const { Auto, QLMAutoMap: map, QLMLive, QLMMap, __qlm } = window;
    const { Guard, Mil, Zones } = __qlm;
    const { exec } = window.QLM_VOICE!;
    Auto.open();
    map.init();
    map.draw();
    const zone = Zones.loc({
      id: 1,
      name: "",
      pts: [map.ll(0, 0), map.ll(40, 0), map.ll(0, 40)].map(({ lat, lon }) => [lat, lon]),
    });
    const { lat, lon } = map.ll(10, 10);
    const box = map.cv.getBoundingClientRect();
    const finger = (clientX: number) =>
      new PointerEvent("pointer", { pointerId: 7, clientX, clientY: box.top + 200 });
    map.zoomAt([0, 0], [0, 0], 1 / map.mpp, 0);
    const { cx } = map;
    map.down(finger(box.left + 300));
    map.move(finger(box.left + 250));
    map.up(finger(box.left + 250));
    const grid = QLMMap.S!;
    map.depth(1);
    const { QLM_L3 } = window;
    QLM_L3.hAdd(0, 0, 60);
    QLM_L3.hDil();
    const column = { fv: new Uint8Array(512).fill(255), maxD: 3, t: 0, hard: Number.NaN, beam: 0 };
    const { width, height, data } = QLMLive.colImg(map.ctx, column, 5);
    Guard.dlg({ auto: false, txt: "Come home?" });
    const asked = document.querySelector("#sessDlg p")!.textContent;
    QLMMap.Sess.hide();
    Mil.ls("qlm-contract", { km: 3 });
    const run = () => Promise.reject(new Error("wet"));
    return {
      corner: Zones.xy(zone, lat, lon).map(Math.round),
      inside: [Zones.inside(zone.P, 10, 10), Zones.inside(zone.P, 30, 30)],
      cross: [Zones.cross([0, 0], [2, 2], [0, 2], [2, 0]), Zones.cross([0, 0], [2, 2], [2, 2], [4, 0])],
      moved: Math.round(map.cx - cx),
      at: map.pos(finger(box.left + 30)),
      picture: map.depthCanvas(grid, 0, 5)?.picture.width === grid.nx,
      column: [width, height, data[3], data[0] + data[1] + data[2] > 0],
      hardness: [QLM_L3.hAt(2, 2), QLM_L3.hAt(9, 9)],
      asked,
      stored: [Mil.ls("qlm-contract"), Mil.ls("qlm-none")],
      failed: await exec({ k: "sonar", t: "", say: "", m: "now", missing: () => null, run }),
    };
  });
  expect(answers).toEqual({
    corner: [10, 10],
    inside: [true, false],
    cross: [true, false],
    moved: 50,
    at: [30, 200],
    picture: true,
    column: [1, 5, 255, true],
    hardness: [60, Number.NaN],
    asked: "Come home?",
    stored: [{ km: 3 }, null],
    failed: false,
  });
});

test("a picture of the map is made step by step", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.waitForFunction(() => "QLM_VN" in window);
  const sizes = await page.evaluate(async () => {
    const { QLMExport, QLMMap } = window;
    const { nx, ny } = QLMMap.S!;
    const map = QLMExport.mapImg("depth", 2600);
    const ctx = map.getContext("2d")!;
    const cell = map.width / nx;
    const at = (column: number, row: number) => [(column + 0.5) * cell, (ny - 1 - row + 0.5) * cell] as const;
    const changes = (draw: () => void) => {
      const before = map.toDataURL();
      draw();
      return map.toDataURL() !== before;
    };
    const drawn = [
      changes(() => QLMExport.contourDraw(ctx, at, 2)),
      changes(() => QLMExport.numsDraw(ctx, at, cell, 20)),
      changes(() => QLMExport.legend(ctx, 10, 10, 400, 80)),
      changes(() => QLMExport.fit(ctx, "Lake", 20, 150, 300, 40, 700, "#fff")),
    ];
    const { width, height } = QLMExport.withLegend(map);
    const shot = await QLMExport.with3d(() => QLMExport.shot3d(900, 635));
    const { width: bare } = QLMExport.viewDraw(false);
    const card = await QLMExport.card();
    return {
      drawn,
      strip: [width === map.width, height > map.height],
      shot: shot.width > 100 && shot.width <= 900,
      card: card.width === bare,
    };
  });
  expect(sizes).toEqual({ drawn: [true, true, true, true], strip: [true, true], shot: true, card: true });
});

test("a boat is driven by them, and a route that comes alone waits for its start", async () => {
  const { page } = await visit(browser);
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  await page.evaluate(async () => {
    window.Auto.open();
    document.querySelector<HTMLSelectElement>("#apSimK")!.value = "30";
    await window.QLMSim.start();
  });
  await page.waitForFunction(() => window.Auto.st && window.QLMMap.Home.ready());
  const isDriving = () => page.evaluate(() => [window.QLMSim.run, window.Auto.scanning, window.QLMLive.on]);

  const said = () => page.locator("#autoMsg").textContent();
  await page.evaluate(() => window.Auto.send());
  expect(await said()).toBe("Mark an area first.");
  const sent = await page.evaluate(() => {
    const { Auto, QLMEd } = window;
    QLMEd.begin("area");
    const { length } = Auto.wps;
    return new Promise((resolve) => void Auto.sendRoute(Auto.wps, (frames) => resolve([length > 4, frames])));
  });
  expect(sent).toEqual([true, 1]);
  expect((await isDriving()).slice(0, 2)).toEqual([false, false]);
  await page.evaluate(() => window.Auto.send());
  expect(await said()).toMatch(/^Route sent to the boat \(\d+ points, packets: 1\)\. Now Start\.$/);

  await page.evaluate(() => window.Auto.start(true));
  expect(await isDriving()).toEqual([true, true, true]);
  await page.waitForFunction(() => (window.Auto.progress()?.pt ?? 0) > 2);
  await page.evaluate(() => window.Auto.scanEnd("Enough of it", true, false));
  await page.waitForFunction(() => window.QLMSim.paused && !window.Auto.scanning);
  expect(await page.locator("#err").textContent()).toContain("Enough of it");

  const trip = await page.evaluate(async () => {
    const { QLMGo, QLMAutoMap: map, Auto } = window;
    QLMGo.target = { ...map.ll(map.cx + 30, map.cy), note: "" };
    const isOff = await QLMGo.send(true);
    const isUnderWay = QLMGo.run !== null;
    QLMGo.finish();
    return [isOff, isUnderWay, QLMGo.run, Auto.hold];
  });
  expect(trip).toEqual([true, true, null, true]);
});
