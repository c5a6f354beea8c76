/** The autopilot's panel and the boat mode that shows it. */

import { html } from "../base/dom";

export const autopilotPanel = () => html`
  <section id="autoPanel" data-later hidden>
    <h2><button id="autoClose" type="button"></button></h2>
    <div id="uiMode" class="uimode"></div>
    <span id="batBoat"></span> <span id="batCtl"></span> <span id="batTab"></span>
    <div id="apState"></div>
    ${boatMap()}
    <button id="autoConn" type="button"><i id="autoDot"></i></button>
    <button id="autoStop" class="bad" type="button" data-pass>STOP</button>
    <button id="autoPause" type="button" data-act="PAUSE" data-tog="paused"></button>
    <button id="autoStart" type="button"></button>
    <button id="autoSend" type="button" hidden></button>
    <div id="apProg" hidden></div>
    <div id="autoEst" hidden></div>
    <div id="autoResume" hidden></div>
    <h3>Misia</h3>
    <select id="autoBeam"></select>
    <select id="autoSpace" class="adv"></select>
    <select id="autoRings" class="adv"></select>
    <select id="autoLowBat"></select>
    <select id="autoBack"></select>
    <label id="autoBackRL" class="adv" hidden><select id="autoBackR"></select></label>
    <button id="apBackSet" class="adv" type="button" hidden></button>
    <div class="boatctl aptiles" data-buttons="mission">
      <button id="autoRedraw" type="button"></button>
      <button id="apPoly" class="adv" type="button"></button>
      <button id="apRoute" class="adv" type="button"></button>
      <button id="apZone" class="adv" type="button"></button>
    </div>
    ${tripDialog()}
    <details data-buttons="more">
      <summary>Viac</summary>
      <button id="apHome" type="button"></button>
      <button id="apSess" type="button"></button>
      <button id="apScans" type="button"></button>
      <button id="apSave" type="button"></button>
      <button id="apSim" class="adv" type="button"></button>
      <select id="apSimK" class="adv"></select>
      <input id="apSimReal" class="adv" type="checkbox" />
      <button id="autoDisc" type="button" hidden></button>
    </details>
    <p id="autoMsg" hidden></p>
    <p id="autoHint" hidden></p>
    <h3 class="ctl-hdr"></h3>
    <div class="boatctl" data-buttons="boat">
      <button id="apPick" type="button"></button>
      <button type="button" data-act="HOLD"></button>
      <button type="button" data-act="HOME"></button>
      <button type="button" data-act="STEALTH"></button>
      <button id="apSonar" class="adv" type="button"></button>
    </div>
    <h3 class="ctl-hdr"></h3>
    <div class="boatctl">
      <div id="boatTypeSeg" class="seg"></div>
      <button id="hopBtnL" type="button" data-act="LEFT"></button>
      <button id="hopBtnR" type="button" data-act="RIGHT"></button>
      <button id="hopBtnH" type="button" data-act="HOOKS"><span id="hopBtnHTxt"></span></button>
      <button type="button" data-act="LEDS"></button>
    </div>
    <h3 class="ctl-hdr adv"></h3>
    <div id="pbtn" class="ctlbtns adv">
      <button id="pbtnA" type="button" data-b="0"></button>
      <button id="pbtnB" type="button" data-b="1"></button>
      <p id="pbtnMsg"></p>
    </div>
    <p class="auto-warn"></p>
  </section>
`;

const boatMap = () => html`
  <div class="apbox">
    <canvas id="apMap"></canvas>
    <div id="apSt" class="apst"></div>
    <div id="apToast" hidden></div>
    <div id="apMenu" class="menu" hidden></div>
    <div class="apctl" data-buttons="map">
      <button id="apCenter" class="over" type="button"></button>
      <button id="apNorth" class="over" type="button"></button>
      <button id="apDepth" class="over" type="button"></button>
      <button id="apHard" class="over" type="button"></button>
      <button id="apLines" class="over" type="button"></button>
      <button id="apLink" class="over" type="button"></button>
    </div>
    <div id="apBar" hidden>
      <span id="apBarT"></span>
      <button id="apBarOk" type="button"></button>
      <button id="apBarNo" type="button"></button>
    </div>
  </div>
`;

const tripDialog = () => html`
  <div id="apGo" hidden>
    <button id="goX" type="button"></button>
    <p id="goInfo"></p>
    <label id="goLLabel"><input id="goL" type="checkbox" /></label>
    <label id="goRLabel"><input id="goR" type="checkbox" /></label>
    <label><input id="goH" type="checkbox" /><span id="goHTxt"></span></label>
    <label><input type="radio" name="goEnd" value="hold" checked /></label>
    <label><input type="radio" name="goEnd" value="home" /></label>
    <div id="goBackRow"><select id="goBack"></select></div>
    <p id="goMsg"></p>
    <button id="goSend" type="button"></button>
    <button id="goCancel" type="button"></button>
  </div>
`;

export const boatMode = () => html`
  <div id="qv" data-later hidden>
    <header class="qtop">
      <button id="qClose" class="qround" type="button"></button>
      <span id="qbConn" class="chip"></span>
      <span id="qbBoat" class="chip"></span>
      <span id="qbCtl" class="chip"></span>
      <span id="qbTab" class="chip"></span>
      <span id="qbKm" class="chip"></span>
      <div id="qDD"><b id="qDist"></b><b id="qDepth"></b></div>
      <div id="qGo" hidden></div>
      <div>
        <span id="qTime"></span> <span id="qTemp"></span> <span id="qBeam"></span> <span id="qSpd"></span>
        <span class="qlab"></span>
        <span id="qSess"></span> <span id="qProg"></span> <span id="qWx" hidden></span> <span id="qLive" hidden></span>
      </div>
      <div data-buttons="header">
        <button id="qRec" class="qround" type="button" data-pass></button>
        <button id="qStop" class="bad" type="button" data-pass hidden>STOP</button>
        <button id="qMapa" class="qround" type="button"></button>
        <button id="qAuto" class="qround" type="button"></button>
        <button id="qTheme" class="qround" type="button"></button>
        <button id="qSet" class="qround" type="button"></button>
      </div>
    </header>
    <div id="qBody">
      <div id="qMap"></div>
      <div id="qDiv"></div>
      <div id="qEcho"><div id="qPh"></div></div>
    </div>
    <div id="qPanel" class="qside" hidden></div>
    ${sonarSettings()}
  </div>
`;

const sonarSettings = () => html`
  <div id="qSettings" class="qside" hidden>
    <output id="qSensV"></output><input id="qSens" type="range" />
    <div id="qTone"></div>
    <div id="qPal"></div>
    <div id="qBeamSeg" class="seg"></div>
    <input id="qDsOn" type="checkbox" />
    <p id="qDsSt"></p>
    <input id="qFish" type="checkbox" />
    <div id="qFsz" class="seg"></div>
    <div id="qFlab" class="seg"></div>
    <input id="qSnd" type="checkbox" />
    <p id="qMil"></p>
    <p id="qMilT"></p>
    <p id="qMilX"></p>
    <button id="qMilB" type="button"></button>
    <div id="qMapPalD"></div>
    <div id="qMapPalH"></div>
  </div>
`;
