/*
 * Holds the German texts for planning and running boat missions: area and route drawing, no-go
 * zones, trips to a spot, the home point, commands, battery and link warnings, and the remote
 * control. The texts follow a mission from plan to return, with questions before the boat moves
 * and reports afterwards. Functions only insert values that the caller has already worked out, and
 * point counts get their noun from places through countOf. Several entries are fragments meant to
 * be joined, so a missing full stop or a small first letter can be intended.
 */
import { countOf } from "../../base/counted";
import type { Texts } from "..";
import { places } from "./places";

/**
 * Some inner objects are lookup tables whose keys must stay as they are: arc and route select the
 * wording for the kind of way back, and the keys of confirm select the button text for what is
 * being edited. Questions that set the boat moving say "VON SELBST", a warning to keep when
 * rewording. In editor.cost the NaN test drops the remainder: cost(30, NaN) gives "Akku: Scan mit
 * Rückfahrt ~30 %.", while cost(30, 50) adds "es bleiben ~50 %".
 */
export const mission: Texts["mission"] = {
  plan: {
    lanes: "Anzahl Bahnen",
    passes: ["Bahn", "Bahnen"],
    length: "Routenlänge",
    time: "Scandauer",
    spacing: "Bahnabstand",
    battery: "Akku",
    batteryLeft: "Akku – Rest",
    // Both values bring their units: footprint("4 m", "6 m") reads "Kegelbreite ~4 m in 6 m
    // Tiefe".
    footprint: (width, depth) => `Kegelbreite ~${width} in ${depth} Tiefe`,
    gaps: "zwischen den Bahnen wird die Karte berechnet – für volle Abdeckung dichtere Bahnen wählen",
    // points is the upper limit on route points, not the number in the current plan; the lanes
    // were spread wider to stay within it.
    widened: (points) =>
      `Abstand vergrößert (höchstens ${points} Punkte) – für einen dichteren Scan die Fläche verkleinern`,
    // Both figures are percentages without the sign, current level first, estimate second. The ~
    // marks only the estimate as uncertain.
    batteryAfter: (now, after) => `Akku jetzt ${now} % → nach Scan und Rückkehr ~${after} %`,
    // This is the counterpart of batteryAfter for finishing a mission that was begun earlier,
    // hence "Abschluss" in place of "Scan".
    batteryAfterRest: (now, after) => `Akku jetzt ${now} % → nach Abschluss und Rückkehr ~${after} %`,
    rough: "Akku: grobe Schätzung, wird nach der ersten Fahrt genauer",
    // The cost comes first here, unlike in batteryAfter. batteryShort(70, 80, 10) says the scan
    // needs ~70 %, the boat has 80 % and about 10 % would remain, so swapped arguments would still
    // give a plausible but wrong sentence.
    batteryShort: (cost, now, after) =>
      `Der Akku reicht vielleicht nicht: Scan mit Rückkehr braucht ~${cost} %, das Boot hat ${now} % (nach der Rückkehr etwa ~${after} %).`,
    changed: "Die Fläche ist geändert – sende die Route noch einmal an das Boot.",
    drawArea: "Bodenkarte",
    hint: "Die Karte zeigt nach dem Verbinden gleich das Boot. Mit einem Finger verschieben, mit zweien zoomen und drehen. Dann tippe auf „Bodenkarte“.",
    hintArea:
      "Fläche: innen ziehen = verschieben, weiße Griffe = Größe. Außerhalb verschiebst du die Karte, mit zwei Fingern zoomst und drehst du. Für eine ganz neue tippe auf „Bodenkarte“.",
    spacingLater: "Der Abstand gilt für die nächste Fläche – eine laufende Mission ändert sich nicht.",
  },
  zones: {
    title: "Sperrzonen",
    intro:
      "Das Boot fährt nicht hinein: Eine Route durch eine Zone wird nicht gesendet, ein Punkt lässt sich dort nicht setzen, und gerät das Boot in eine Zone, wird es angehalten. Zeichne die Zone mit etwas Abstand.",
    none: "Noch keine Zone.",
    show: "Zeigen",
    remove: "Löschen",
    // The quotes are part of the text, so the name is passed without any.
    removeAsk: (name) => `Sperrzone „${name}“ löschen?`,
    draw: "Neue zeichnen",
    denied: "Das ist eine Sperrzone – hier lässt sich kein Punkt setzen.",
    // This concerns a planned route, while inside reports where the boat is at the moment.
    crossed: (name) => `Die Route führt durch die Sperrzone „${name}“ – dorthin darf das Boot nicht.`,
    // There is no full stop, so a continuation such as stopping can be joined to it.
    inside: (name) => `Das Boot ist in der Sperrzone „${name}“`,
    stopping: "das Boot wird angehalten",
  },
  editor: {
    polygon: "Scan nach Form",
    route: "Eigene Route",
    home: "Home-Punkt setzen",
    areaTip: "Bodenkarte – Scanfläche festlegen",
    noPosition: "Die Karte hat noch keine Position – warte auf GPS.",
    scanning: "Es läuft gerade ein Scan. Halte ihn an, bevor du neu zeichnest.",
    homeFirst: "Setze zuerst den Home-Punkt.",
    // The limit is passed in, so the message follows the rule in the calling code. The minimum of
    // 3 in fewCorners is fixed text instead and must be edited by hand if that rule changes.
    mostPoints: (count: number) => `Höchstens ${count} Punkte.`,
    mostCorners: (count: number) => `Höchstens ${count} Ecken.`,
    fewCorners: "Die Fläche braucht mindestens 3 Punkte.",
    fewZoneCorners: "Tippe mindestens 3 Ecken der Zone an.",
    noWayBack: "Tippe mindestens einen Punkt des Rückwegs an.",
    notConnected: "Das Boot ist nicht verbunden – verbinde das Tablet mit dem WLAN des Bootes.",
    noLanes: "Diese Form lässt sich nicht scannen – verschiebe die Punkte.",
    noPoints: "Tippe mindestens einen Punkt der Route an.",
    area: "Zieh die Fläche an ihren Platz, die Größe änderst du an den Ecken.",
    routeHint:
      "Tippe die Punkte der Route der Reihe nach an (am Ufer, an Kanten…), zieh einen Punkt mit dem Finger. Am Ende bleibt das Boot dort.",
    zoneHint:
      "Tippe die Ecken der Sperrzone an (mindestens 3), zieh eine Ecke mit dem Finger. Das Boot fährt dort nicht hin.",
    backHint:
      "Tippe die Punkte des Rückwegs der Reihe nach an, den letzten nahe dem Home-Punkt. Nach dem Scan fährt das Boot über sie nach Hause.",
    targetHint: "Zieh das Ziel oder tippe auf die Karte oder einen deiner Plätze.",
    homeHint: "Zieh das Haus oder tippe auf der Karte an, wohin das Boot zurückkehren soll.",
    scanAsk:
      "Diese Fläche scannen? Das Boot fährt VON SELBST los.\nHalte die Fernbedienung bereit und behalte das Boot im Auge.",
    /** `after` is NaN when nobody knows what the battery has left. */
    cost: (percent: number, after: number) =>
      `Akku: Scan mit Rückfahrt ~${percent} %${Number.isNaN(after) ? "" : `, es bleiben ~${after} %`}.`,
    scan: "Scannen",
    // The count goes inside brackets through countOf, so the question reads properly for a single
    // point too.
    routeAsk: (points: number) =>
      `Diese Route abfahren (${countOf(points, places.points)})? Das Boot fährt VON SELBST los und scannt den ganzen Weg.`,
    go: "Los",
    zoneAsk: "Name der Zone (optional):",
    // Since zoneAsk calls the name optional, this supplies a numbered one: zoneName(3) gives
    // "Sperrzone 3".
    zoneName: (number: number) => `Sperrzone ${number}`,
    zoneSaved: "✓ Sperrzone gespeichert.",
    backSaved: "✓ Rückweg gespeichert.",
  },
  trip: {
    button: "Zu einem Punkt",
    connectFirst: "Boot schicken: Verbinde zuerst das Boot (Autopilot).",
    title: "Boot zu einem Punkt schicken",
    atTarget: "Was es dort tun soll",
    inThisOrder: "(mehreres möglich, in dieser Reihenfolge)",
    stay: "Dort bleiben",
    goHome: "Nach Hause",
    sendHere: "Boot hierher schicken",
    target: "Ziel",
    // Used for a target with a name of its own; the plain target label above serves when there is
    // none.
    targetNamed: (name) => `Ziel „${name}“`,
    /** Stands for the note of a target that is a spot without one. */
    spot: "gespeicherter Platz",
    fromBoat: "vom Boot",
    routeFirst: "Lege zuerst den Rückweg fest: Autopilot → Rückweg nach dem Scan → mein Rückweg.",
    back: { arc: "im Bogen", route: "auf deinem Rückweg" },
    noWay: { arc: "der Bogen ließ sich nicht berechnen", route: "der Rückweg ist nicht festgelegt" },
    noHome: "Es ist kein Home-Punkt gesetzt – wähle „Dort bleiben“ oder setze ihn.",
    ask: "Boot zu diesem Punkt schicken?",
    atTheTarget: "Am Ziel:",
    comesHome: "fährt nach Hause",
    stays: "bleibt dort",
    return: "Rückweg:",
    warning: "Das Boot fährt VON SELBST los. Halte die Fernbedienung bereit.",
    underWay: "Das Boot fährt zum Punkt. STOP oder die Fernbedienung hält es an.",
    staysThere: "Das Boot ist am Punkt und bleibt dort.",
  },
  home: {
    // place gets a line of its own between the question and the explanation, so the dialog has to
    // keep line breaks for it to stand out. The text also tells the user that the point stays
    // stored for this location, which matters because emergency return uses it.
    ask: (place) =>
      `Den HOME-PUNKT des Bootes hierher setzen?\n${place}\n\nHierher kommt das Boot zurück (Heimkehr, Notrückkehr). Der Home-Punkt bleibt für diesen Ort gespeichert, bis du ihn änderst.`,
    set: "Setzen",
    setting: "Home-Punkt wird gesetzt…",
    // how is a phrase that fits between "gesetzt" and "und", like the entries of the how table
    // below. With the entry for rucne the message reads "Home-Punkt gesetzt von Hand und vom Boot
    // bestätigt". Because it claims confirmation by the boat, show it only after the boat has
    // confirmed; notTaken covers the other outcome.
    verified: (how, place) => `🏠 Home-Punkt gesetzt ${how} und vom Boot bestätigt: ${place}`,
    notTaken:
      "⚠️ Das Boot hat seinen Home-Punkt NICHT bestätigt. Setze ihn noch einmal, bevor du das Boot losschickst.",
    how: {
      rucne: "von Hand",
      ulozeny: "(für diesen Ort gespeichert)",
      tablet10: "– das Boot war beim Tablet",
      sim: "(Simulation)",
    },
    writing: "🏠 Der Home-Punkt wird ins Boot geschrieben – versuch es in ein paar Sekunden noch einmal.",
    first:
      "🏠 Zuerst der Home-Punkt: Hol das Boot zu dir ans Ufer (bis 10 m vom Tablet), dann wird er von selbst gesetzt. Oder setze ihn von Hand (Mehr → Home-Punkt setzen).",
    again: "🏠 Zuerst der Home-Punkt: Setze ihn für diesen Ort (Mehr → Home-Punkt setzen).",
  },
  commands: {
    sendAsk: "Route senden und Autopilot starten? Das Boot fährt VON SELBST los.",
    startAsk:
      "Autopilot starten? Das Boot fährt VON SELBST los.\nHalte die Fernbedienung bereit und behalte das Boot im Auge.",
    start: "Starten",
    // level is a bare percentage. What counts as low is decided by the caller, as no threshold
    // appears here.
    weakBattery: (level) => `⚠️ Der Akku des Bootes hat nur ${level} %! Es kommt vielleicht nicht zurück.`,
    notInWater:
      "ℹ️ Das Boot meldet, dass es NICHT im Wasser ist – die Motoren starten erst, wenn es im Wasser liegt.",
    planFirst: "Lege zuerst eine Route fest und sende sie.",
    sendOnly: {
      planFirst: "Lege zuerst ein Gebiet fest.",
      // The route is complete but there is no boat to receive it, so the count shows the user that
      // the planning was not lost.
      connectFirst: (points: number) =>
        `Die Route ist fertig (${countOf(points, places.points)}). Verbinde zuerst das Boot.`,
      // points and packets are different counts, since one packet may carry several points. Points
      // take a noun through countOf, while packets follow a colon and need no plural form.
      sent: (points: number, packets: number) =>
        `Das Boot hat die Route (${countOf(points, places.points)}, Pakete: ${packets}). Jetzt Start.`,
    },
    sending: "Route wird gesendet…",
    notArrived: "Das Boot antwortet nicht und hat nicht die ganze Route. Sende sie noch einmal.",
    planChanged: "Der Plan hat sich beim Senden geändert. Sende ihn noch einmal.",
    planGone: "Das Boot kann nicht weiterfahren: Der Plan seiner Route ist weg. Sende einen neuen.",
    started: "Mission gestartet. STOP oder die Fernbedienung hält das Boot an.",
    goesOn: "Das Boot scannt weiter. STOP oder die Fernbedienung hält es an.",
    saved: "Scan der Fläche fertig und gespeichert",
    finished: "✅ Scan fertig und gespeichert. Das Boot steht – wähle den nächsten Schritt im Autopiloten.",
    returning: "🏠 Das Boot kommt nach Hause (ohne zu scannen). STOP hält es an.",
    comesBack: {
      arc: "Das Boot kommt in einem Bogen nach Hause.",
      route: "Das Boot kommt auf deiner Route nach Hause.",
    },
    stopStops: "STOP hält es an.",
    noWay: {
      arc: "ℹ️ Der Bogen lässt sich nicht berechnen – das Boot kommt auf direktem Weg.",
      route:
        "ℹ️ Der Rückweg ist nicht gesetzt (oder gehört zu einem anderen Home-Punkt) – das Boot kommt auf direktem Weg.",
    },
    noHome:
      "■ Das Boot steht und hält die Position. Es ist kein Home-Punkt gesetzt – hol das Boot mit der Fernbedienung oder setze einen.",
    blocked:
      "Das Boot hält die Position – stelle „Rückweg nach dem Scan“ auf einen eigenen Rückweg oder hol es mit der Fernbedienung.",
    wayBlocked: "Das Boot hält die Position – hol es mit der Fernbedienung oder ändere den Rückweg.",
    instead: {
      arc: "Das Boot kann stattdessen im Bogen zurückkommen.",
      route: "Das Boot kann stattdessen auf deinem Weg zurückkommen.",
    },
    byController: "Hol es mit der Fernbedienung nach Hause.",
    notReturned:
      "⚠️ Das Boot hat seinen Heimweg nicht bekommen und hält die Position. Tippe auf „Nach Hause“ oder hol es mit der Fernbedienung.",
    homeAgain: "🏠 Das Boot fährt nicht nach Hause – der Befehl wird noch einmal gesendet.",
    // way is the distance still separating the boat from home, with its unit. Unlike homeAgain,
    // which announces another attempt, this text asks the user to act.
    notComing: (way) =>
      `⚠️ Das Boot kommt nach dem Scan nicht nach Hause (es ist ${way} davon entfernt). Tippe auf „Nach Hause“ oder hol es mit der Fernbedienung.`,
    home: "Das Boot ist zu Hause",
    toTheEnd: "min Rest",
    finish: "Zu Ende führen",
    // The label shows the starting point against the total, so finishFrom(12, 40) ends in "(ab
    // Punkt 12/40)".
    finishFrom: (point, points) => `Mission zu Ende führen (ab Punkt ${point}/${points})`,
    notKept:
      "Der Speicher des Geräts ist voll: Der Stand des Scans wird NICHT gespeichert. Nach dem Schließen der App lässt er sich von dort nicht zu Ende führen.",
    // The second argument is the number of points left, not the total that finishFrom takes.
    // Passing the total would overstate the remaining work in the question.
    finishAsk: (point, left) =>
      `Die unfertige Mission zu Ende führen? Das Boot fährt zu Punkt ${point} und macht mit dem Rest der Fläche weiter (${countOf(left, places.points)}). Es fährt VON SELBST los.`,
    tooFar: "Diese Route beginnt mehr als 2 km vom Boot entfernt – sie wurde nicht gesendet.",
  },
  guard: {
    returningHome: "Akku schwach – Heimkehr",
    lowBattery: "Akku schwach",
    // Level first, then the cost of the way home, both as bare percentages: need(25, 20) reads
    // "Das Boot hat 25 %, der Heimweg braucht ~20 %."
    need: (level, cost) => `Das Boot hat ${level} %, der Heimweg braucht ~${cost} %.`,
    // It promises a return after a given time, so it fits only while a countdown runs. onceSure is
    // the wording for the case where it must first be certain that nobody is steering with the
    // remote control.
    byItself: (seconds) => `Das Boot kommt in ${seconds} s von selbst zurück.`,
    onceSure:
      "Das Boot kommt von selbst zurück, sobald sicher ist, dass es nicht mit der Fernbedienung gesteuert wird.",
    poorLink: "Schlechte Verbindung",
    poorLinkText:
      "Die Verbindung zum Boot ist schlecht. Das Boot hat eine eigene Notrückkehr (Firmware), du kannst es aber auch jetzt nach Hause schicken.",
    goHome: "Jetzt nach Hause",
    cancel: "Nicht heimrufen (5 min Ruhe)",
    no: "Nein, danke",
    returning: "Das Boot wird nach Hause gerufen.",
    // A full stop is added after why, so pass a short phrase without one, for example the text of
    // lowBattery.
    comesByItself: (why) => `Das Boot kommt von selbst nach Hause: ${why}.`,
    // The sentence names the boat's own firmware return because the app cannot send a command
    // while the link is down. seconds is the length of the silence so far.
    lost: (seconds) =>
      `Seit ${seconds} s keine Verbindung zum Boot – es kommt nach einer Weile von selbst zurück (Firmware), die App verbindet sich neu.`,
    // It closes the state announced by lost, with seconds now giving the full length of the gap.
    back: (seconds) => `Verbindung zum Boot nach ${seconds} s wieder da.`,
  },
  mission: "Mission",
  point: "Punkt",
  afterwards: "Danach",
  straight: "direkt",
  sendHere: "Boot hierher schicken",
  confirm: {
    area: "Fläche scannen",
    poly: "Fläche scannen",
    goto: "Losschicken",
    home: "Home-Punkt setzen",
    route: "Route abfahren",
    zone: "Zone speichern",
    back: "Rückweg speichern",
  },
  deletePoint: "Punkt löschen",
  deleteLast: "letzten löschen",
  turnStripes: "Bahnen drehen",
  change: "ändern",
  polygonHint:
    "Tippe auf eine Linie für einen neuen Punkt. Zieh einen Punkt mit dem Finger, oder tippe ihn an und lösche ihn.",
  noHome: "Für das Boot ist kein Home-Punkt gesetzt – setze ihn mit „Home-Punkt setzen“.",
  homeAsk: "Das Boot nach Hause schicken? Es fährt VON SELBST los.",
  send: "Losschicken",
  // Here the boat's home point has a known distance but is not one the app recognises; homeUnknown
  // is for when its position is not known at all. away includes the unit.
  homeForeign: (away) => `Die App kennt seinen Home-Punkt nicht: Er liegt ${away} vom Boot entfernt.`,
  homeUnknown: "Die App weiß noch nicht, wo der Home-Punkt des Bootes liegt.",
  maySetOff: "⚠️ Die Verbindung brach beim Start des Bootes ab. Behalte es im Auge: Es kann losfahren!",
  scanStopped: "Scan angehalten und gespeichert",
  remote: {
    // The colon makes this the first half of a message. Texts such as resuming and repeating start
    // in lower case because they continue it: "Taste A der Fernbedienung: die Mission wird
    // fortgesetzt."
    pressed: (letter: string) => `Taste ${letter} der Fernbedienung:`,
    byBoat: "(das macht das Boot).",
    noPosition: "Platz speichern – das Boot hat keine Position.",
    // This stands alone as the note of a spot, so it has no colon and puts the source in brackets.
    spotNote: (letter: string) => `Taste ${letter} (Fernbedienung)`,
    spotSaved: "Platz gespeichert",
    noUnfinished: "Mission fortsetzen – es gibt keine unfertige Mission.",
    resuming: "die Mission wird fortgesetzt.",
    noLast: "Mission wiederholen – es gibt keine frühere Mission.",
    // Continues pressed, with n as the number of points in the mission that is run again.
    repeating: (n: number) => `die letzte Mission wird wiederholt (${countOf(n, places.points)}).`,
  },
  spotTrips: {
    home: "nach Hause",
    stays: "bleibt dort",
    deleteTrips: "Fahrten löschen",
    // The question covers the drops at the spot and its trip settings, but not the spot itself;
    // deletePinAsk asks about that separately.
    deleteAsk: (spot) =>
      `Fahrten zum Platz „${spot}“ löschen?\n\nDie Abwürfe an diesem Platz (auch „zuletzt…“) und seine Fahrteinstellungen werden gelöscht.`,
    // Ask this after the trips have been deleted, because the text states in the past tense that
    // they are gone and that cancelling only keeps the spot. Asked earlier, the explanation of
    // "Abbrechen" would be untrue.
    deletePinAsk: (spot) =>
      `Auch den Platz „${spot}“ von der Karte löschen?\n\nAbbrechen = der Platz bleibt, nur die Fahrten wurden gelöscht.`,
    title: "Fahrten zu Plätzen",
    intro:
      "Zuletzt benutzte Plätze stehen oben. Tippe auf einen Platz oder „Zeigen“ – er wird auf der Karte hervorgehoben. „Los“ schickt das Boot nach Bestätigung mit dem, was du dort zuletzt abgeworfen hast, „Bearbeiten“ öffnet die Fahrteinstellungen.",
    recent: "Letzte zwei Abwürfe",
    others: "Weitere Plätze",
    none: "Du hast keine gespeicherten Plätze.",
    noneHint: "Speichere einen Platz auf der Karte (Finger halten) oder mit einer Taste der Fernbedienung.",
    notSet: "noch nicht eingestellt",
    noDrop: "kein Abwurf",
    lastTime: "zuletzt vor",
    show: "Zeigen",
    edit: "Bearbeiten",
    go: "Los",
  },
};
