/** Code outside the app drives it by the published objects, as from a console. */

import { expect, test } from "vitest";
import { lakeShown, visit } from "./browser";
import { browser, service, startTogether } from "./together";

// This runs while the tests are being collected. `browser` and `service` are read only inside the
// test bodies, which run afterwards; read at the top level of the file, they might not be set yet.
startTogether();

/**
 * Code outside the app calls these members, with such arguments. Those without parentheses take long, leave the page or need
 * a boat: the test only checks that they exist.
 */
const operations = {
  Auto: `open() disconnect() autoTick() onRx([22]) onFrame(180,[1,0]) onState(null,status) fired("L") act("LEFT") sonar()
    renderCtl() renderHopperUI() sonarEnsure() setBeam(20) sendBeam() renderBat() linkChips() tabBat() swath(3) spacing()
    planDepth() setDrawing(true) gen() gen0() est() hint() clearScan() setDrawing(false) sendRoute(route,Number) send()
    start(true) autoStartClick() setBoat(here.lat,here.lon,"nmea") onWp(1) progress() renderProg() scanCheck()
    scanEnd("",true,false) scanDone(true) resumeRest(true) homeAfterStop() homeCheck() halt() stop() connect close`,
  QLMEd: `begin("route") tap([300,200]) grab([300,200]) drag([310,200],[0,0]) txt() syncRoute() end(true) begin("poly") polyGen()
    end(true) ctr() up(20) ok()`,
  QLMGo: `set([300,200]) open(pin) info() wps() dflt() preset(pin) preset(null,true) backSync() msg("") pick() tick()
    onFired("L") send(true) quick(pin) finish() cancel() depthAt(here.lat,here.lon)`,
  QLMAutoMap: `init() origin(here.lat,here.lon,false) xy(here.lat,here.lon) ll(1,2) toS(1,2) toW(1,2) fr([1,2],1) req() draw()
    setWorld(1) tiles(1) depth(1) hard(1) depthCanvas(grid,0,5) hardCanvas(grid,0,5) status() toast("") setFollow(false)
    zoomAt([9,9],[9,9],2,0) rectHandles() geoStart() geoStop() save(true) pos(press) down(press) move(press) up(press)`,
  QLMLive: `start(true) batch([[0,0,""]]) fix({lat:here.lat,lon:here.lon},1) nmea("$SDDBT,,,3,M",1) after(1,true) noNmeaFb(1)
    depthOk(3) resume() persist() file() parseLiveCsv("") build(true) merge() mapFollow() render() renderSoon() sonar("",1)
    sonarCol("",1) drawEchoCol(ping,1) redrawEcho() hRange() sonRec(ping,1) sonObj() sonFile() colImg(ctx,column,9)
    colMarks(ctx,1,column,9) flushEcho(1) drawScale() echoTap(9,9) fishDetect(column) fishShape(run) fishFound({...run,cols:QLMLive.hist}) fishOk("S")
    dsCol("",1) dsRaw("7:",1) dsShow() dsApply() dsRedraw() dsHide() dsInfo() dsStat() stop() record`,
  QLMBat: `rate() learned() pos(here.lat,here.lon) bat({boat:80}) plan(route) plan(null) warn(null)`,
  QLMSim: `world() xy() depth() depthAt(1,2) hardAt(1,2) weedAt(1,2,3) echo() loadRef() buildRef(scan) indexRef()
    nearCol2(1,2) echoRef() hb() fire(8) rx("16") send(219,[1]) stop() end() start step sub`,
  QLMBoat: `rx("") onConnect`,
  QLMWifi: `ssid("home") on(false,"home")`,
  QLMBeep: `unlock() pick("drop") play() home() tone("off") fish()`,
  QLMTts: `say("") has() voices() status() set() save({}) ev("end")`,
  QLMQV: `top() split(55) side("#qPanel") closeSides() tick() sync() setv("sens",78) show hide`,
  QLMNight: `set(false) icons()`,
  QLMHome: `skip() show() hide() go("map")`,
  QLMExport: `fmt() title() cont() nums() sleep(1) stamp() nat() cardDark() viewCard() out png video box("free") pdf([]) jpg
    pdfOut run`,
  "QLMNavod.Navod": `open(2) close() load() show`,
  "QLMNavod.Tour": `steps() start() go(1) place() end()`,
  "QLMMap.Sess": `create() ensure() init() save() get("") cur() pinsOf("") here() dist(here,here) fmt(1) info(Sess.cur()) touch()
    addScan("live:1") saveRect() label() startup() tryStart() auto(null) tick() open("") dialog("list") migrate()
    loadScans(Sess.cur(),false) askOld([{id:"live:1",t:1,min:2}]) scansDlg() joinPick() scanInfo(scan) showScan(scan) hide() bait`,
  "QLMMap.Home": `ref() saved() ready() need() check(true) set(here.lat,here.lon,"rucne")`,
  "QLMMap.HomeStore": `all() near(null) put(here.lat,here.lon)`,
  "__qlm.Zones": `load() save() at(1,2) seg(here,here) routeBad(route) deny() watch(1,2) dlg() loc inside cross xy`,
  "__qlm.Back": `mode() saved() R() route(here) heading() arc(here,here) build("arc",here) sync() run(here,String,false)`,
  "__qlm.Guard": `res() busy() home() check() go() linkLost() linkBack() dlg`,
  "__qlm.RideLog": `q() push(2) add() lost() key() save() load()`,
  "__qlm.Mil": `load() begin() rx(new(Uint8Array)(4)) end() ask() today() km(1) hrs(1) render() ls("qlm-none")`,
  "__qlm.UpQ": `get() put([]) add("live:1",{name:""},true) drop("live:1") done() mark("live:1") auto() run()`,
  "__qlm.MapDL": `urls(1,2,30,15,15) txty(1,2,15) st() put({}) pos() lakes(null) pill("") warnBox("") warn() haveDetail(1,2)
    fetchAll([]) online auto`,
  "__qlm.ScanNo": `g() ensure(["live:1"]) of("live:1")`,
  __qlm: `srvUpload(new(Blob)(["1"]),{name:""},45000) devRender(document.createElement("div")) dropScan("live:1")`,
  QLM_LAKES: `list() fmtKm(1) setName("","") dlg()`,
  QLM_PLACE: `base() url(1,2) mapsUrl(1,2) copy share maps`,
  QLM_L3: `msg("") tick() size() legend(1,2) setMode("depth") boatUpd() loop() hAdd(1,2,3) hIngest() hDil() hAt(1,2) reset()
    set init build`,
  QLM_VE: `init() fft() frame(ping,0) frames(ping) trim([]) norm([]) fix([[1]]) dtw([],[]) score([],[]) calib([]) classify([],[],1)
    stream(Number)`,
  QLM_VN: `base() count("c1") ui() onScores([1],["c1"],{data:[1],frameSize:232}) idleTrain() stopListen() load persist record
    overlay train startListen learn init`,
  QLM_VOICE: `stop() onUtt([]) logU([],null) heard("") bubble("",true) cancel() beep(440,.01) ui() render() recOpen() recCount()
    recMsg("") recCancel() recClose() speak("") setOn(false) setLive(false) init() start fire countdown record exec reply testSay
    ttsTest recAdd`,
};

/** Runs in the page. */
const THINGS = `
  const { S: grid, scans: [scan], Sess } = QLMMap;
  const here = { lat: grid.lat0, lon: grid.lon0 };
  const route = [{ ...here, action: 0 }, { ...here, action: 4 }];
  const pin = { la: here.lat, lo: here.lon, d: 2, note: "" };
  const status = { L: false, R: false, H: false };
  const press = new PointerEvent("pointer", { pointerId: 7 });
  const ping = new Float32Array(900);
  const column = { fv: new Uint8Array(512), maxD: 3, t: 1, hard: NaN, beam: 0 };
  const run = { cols: [column], r: 9, n: 1, pk: 200, rs: [9] };
  const ctx = document.createElement("canvas").getContext("2d");`;

// Each entry of `operations` becomes a small function in one script, and the page runs them in the
// order of the list. They share one page, so whatever an earlier call opens, sets or stops is
// still so for the later ones: moving an entry can change what others meet.
test("everything that other screens call is there, and takes what they give", async () => {
  // The pattern only drops matching errors from the list that the visit keeps. What a call throws
  // or rejects with is gathered separately below, and counts even if it mentions 401.
  const { page } = await visit(browser, { expected: /401/ });
  await page.goto(`${service.address}/en.html?test`);
  await lakeShown(page);
  // `lakeShown` waits only for `gen` in `Auto`. `QLM_VN` needs a wait of its own, or its entries
  // would fail because the name isn't there yet.
  await page.waitForFunction(() => "QLM_VN" in window);
  // The lists are split at white space, so no call may contain a space; hence
  // `new(Uint8Array)(4)`. A space at the start or end of a list would give an empty call, and
  // `Auto.` alone is a syntax error that stops the whole script, not just one entry.
  const calls = Object.entries(operations).flatMap(([owner, list]) =>
    list.split(/\s+/).map((call) => {
      const whole = `${owner}.${call}`;
      // A name without parentheses is looked up but not called: `connect` becomes
      // `Auto.connect.call`. If there is no such member, reading `.call` throws; if it is there
      // but is no function, the result is undefined and is noted as missing.
      const work = call.includes("(") ? whole : `${whole}.call`;
      // The name is quoted by JSON because calls such as `fired("L")` have quotes of their own.
      // The work stays plain code, so that it can use the constants of `THINGS`, in whose scope it
      // is placed.
      return `[${JSON.stringify(whole)}, () => ${work}]`;
    }),
  );
  // Failures are collected instead of thrown, so one run names every broken call. Promises aren't
  // awaited one by one: the next call starts at once, and a rejection is noted if it comes before
  // the half second at the end is over. A later one is not in the list that is returned.
  const failures = await page.evaluate(`(async () => {
    ${THINGS}
    const failures = [];
    for (const [call, work] of [${calls}]) {
      const note = (error) => failures.push(call + ": " + error);
      try {
        const result = work();
        if (result === undefined && !call.includes("(")) note("missing");
        result?.catch?.(note);
      } catch (error) {
        note(error);
      }
    }
    await new Promise((resolve) => setTimeout(resolve, 500));
    return failures;
  })()`);
  expect(failures).toEqual([]);
});

// The page gathers all answers first and they are compared in one go, so a failure shows the whole
// picture. Where a state is changed again later, it is read into a constant at the right moment.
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
    // The corners were tapped at screen positions, and the editor gives them back as positions on
    // earth. They are taken before `end` closes the editing. A zone keeps each as a pair, latitude
    // first.
    Zones.list = [{ id: 1, name: "Reeds", pts: QLMEd.pts!.map(({ lat, lon }) => [lat, lon]) }];
    QLMEd.end(true);
    // The zone is the triangle (0,0), (40,0), (40,40). At (30,10) x is below 40 and y below x, so
    // the point is inside; (-30,10) lies left of it. The route between them must therefore be
    // refused, with the zone's name in the reason.
    const [inside, outside] = [map.ll(30, 10), map.ll(-30, 10)];
    const id = Sess.create();
    Sess.addScan("live:1");
    Sess.scansDlg();
    // Read before `hide`, since the answer below also wants the dialog hidden afterwards.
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
  // "No answer" has two forms here, and they are kept apart: `Zones.at` gives null outside all
  // zones, `Sess.get` gives undefined for an unknown id. The heading line of the CSV yields no
  // sample, so only the depth 3.5 comes back.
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
    const { Auto, QLMAutoMap: map, QLMLive, QLMMap, QLMSim, __qlm } = window;
    const { Guard, Mil, Zones } = __qlm;
    // `exec` is called without its owner below, so it must work without `this`.
    const { exec } = window.QLM_VOICE!;
    Auto.open();
    map.init();
    map.draw();
    // The triangle's long side is the line x + y = 40. The point (10,10) adds up to 20 and is
    // inside, (30,30) to 60 and is outside.
    const zone = Zones.loc({
      id: 1,
      name: "",
      pts: [map.ll(0, 0), map.ll(40, 0), map.ll(0, 40)].map(({ lat, lon }) => [lat, lon]),
    });
    const { lat, lon } = map.ll(10, 10);
    const box = map.cv.getBoundingClientRect();
    // Events count from the window's corner, the map from its own. With the box added here, `pos`
    // must take it off again: 30 and 200 come back. All events carry one pointer id, so that down,
    // move and up belong to the same finger.
    const finger = (clientX: number) =>
      new PointerEvent("pointer", { pointerId: 7, clientX, clientY: box.top + 200 });
    // The factor brings the scale to one map unit per pixel. The drag of 50 pixels to the left
    // then moves the centre by 50 to the right, whatever the scale was before.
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
    await QLMSim.buildRef(QLMMap.scans[0]);
    // A command whose work is rejected must still resolve, with false. If `exec` passed the
    // rejection on, the whole evaluation would fail and no answer would arrive. So `failed: false`
    // below is its answer to a failure.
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
      reference: (QLMSim.ref?.cols.length ?? 0) > 1000,
      stored: [Mil.ls("qlm-contract"), Mil.ls("qlm-none")],
      failed: await exec({ k: "sonar", t: "", say: "", m: "now", missing: () => null, run }),
    };
  });
  // `toEqual` takes NaN as equal to NaN, so the spot without a hardness can be checked: the value
  // 60 put in at (0,0) is found at (2,2), but not at (9,9).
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
    reference: true,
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
    // The middle of a cell in pixels. Grid rows count from the bottom, pixels from the top: with
    // 100 rows and cells of 10 pixels, row 0 lies at 995 and row 99 at 5.
    const at = (column: number, row: number) => [(column + 0.5) * cell, (ny - 1 - row + 0.5) * cell] as const;
    const changes = (draw: () => void) => {
      const before = map.toDataURL();
      draw();
      return map.toDataURL() !== before;
    };
    // All four draw on the same canvas, one over the other. Each is compared with the picture just
    // before it, so one that leaves no visible trace gives false.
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
  // The field is set before the simulator starts. Setting it from a script fires no change event,
  // so only code that reads the field itself sees the value.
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
  // The evaluation ends only when `sendRoute` calls back with its number of packets. The points
  // are counted beforehand: opening the area alone must already have planned more than four.
  const sent = await page.evaluate(() => {
    const { Auto, QLMEd } = window;
    QLMEd.begin("area");
    const { length } = Auto.wps;
    return new Promise((resolve) => void Auto.sendRoute(Auto.wps, (frames) => resolve([length > 4, frames])));
  });
  expect(sent).toEqual([true, 1]);
  // Only the simulator's run and the scanning are compared; whether the live recording is on is
  // left open until the start.
  expect((await isDriving()).slice(0, 2)).toEqual([false, false]);
  await page.evaluate(() => window.Auto.send());
  expect(await said()).toMatch(/^Route sent to the boat \(\d+ points, packets: 1\)\. Now Start\.$/);

  await page.evaluate(() => window.Auto.start(true));
  expect(await isDriving()).toEqual([true, true, true]);
  // Some points of the route must be passed first, so that there is a recording to store. Before
  // any progress is known, it counts as 0.
  await page.waitForFunction(() => (window.Auto.progress()?.pt ?? 0) > 2);
  expect(await page.evaluate(async () => (await window.QLMLive.persist())?.name)).toMatch(/^sim_.*csv$/);
  await page.evaluate(() => window.Auto.scanEnd("Enough of it", true, false));
  await page.waitForFunction(() => window.QLMSim.paused && !window.Auto.scanning);
  expect(await page.locator("#err").textContent()).toContain("Enough of it");

  // Stopping early has offered to resume, so the element is visible at first. That is read before
  // the rest is resumed and finished, which must hide it again.
  const rest = await page.evaluate(async () => {
    const { hidden } = document.querySelector<HTMLElement>("#autoResume")!;
    await window.Auto.resumeRest(true);
    await window.Auto.scanDone(true);
    return [hidden, document.querySelector<HTMLElement>("#autoResume")!.hidden];
  });
  expect(rest).toEqual([false, true]);
  await page.locator("#autoMsg", { hasText: "🏠" }).waitFor({ state: "attached" });

  // `finish` clears the run, so whether the boat was under way is read before it. Afterwards the
  // run is null and `Auto.hold` is set.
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
