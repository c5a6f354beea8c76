import type { Texts } from "..";

export const mission: Texts["mission"] = {
  plan: {
    lanes: "Bahnen",
    passes: "Durchfahrten",
    length: "Routenlänge",
    time: "Scandauer",
    spacing: "Bahnabstand",
    battery: "Akku",
    batteryLeft: "Akku – Rest",
    footprint: (width, depth) => `Kegelbreite ~${width} m in ${depth} m Tiefe`,
    gaps: "zwischen den Bahnen wird die Karte berechnet – für volle Abdeckung dichtere Bahnen wählen",
    widened: (points) =>
      `Abstand vergrößert (höchstens ${points} Punkte) – für einen dichteren Scan die Fläche verkleinern`,
    batteryAfter: (now, after) => `Akku jetzt ${now} % → nach Scan und Rückkehr ~${after} %`,
    batteryAfterRest: (now, after) => `Akku jetzt ${now} % → nach dem Rest und der Rückkehr ~${after} %`,
    rough: "Akku: grobe Schätzung, wird nach der ersten Fahrt genauer",
    batteryShort: (cost, now, after) =>
      `Der Akku reicht vielleicht nicht: Scan mit Rückkehr braucht ~${cost} %, das Boot hat ${now} % (nach der Rückkehr etwa ~${after} %).`,
    changed: "Die Fläche hat sich geändert – sende die Route noch einmal an das Boot.",
    drawArea: "Bodenkarte",
    hint: "Die Karte zeigt nach dem Verbinden gleich das Boot. Mit einem Finger verschieben, mit zweien zoomen und drehen. Dann „Bodenkarte“.",
    hintArea:
      "Fläche: innen ziehen = verschieben, weiße Griffe = Größe. Außerhalb verschiebst du die Karte, mit zwei Fingern zoomst und drehst du. Eine ganz neue: „Bodenkarte“.",
    setWayBack: "Rückweg festlegen",
  },
  zones: {
    title: "Sperrzonen",
    intro:
      "Das Boot fährt nicht hinein: Eine Route durch eine Zone wird nicht gesendet, ein Punkt lässt sich dort nicht setzen, und gerät das Boot in eine Zone, hält die Mission an. Zeichne die Zone mit etwas Abstand.",
    none: "Noch keine Zone.",
    show: "Zeigen",
    remove: "Löschen",
    removeAsk: (name) => `Sperrzone „${name}“ löschen?`,
    draw: "Neue zeichnen",
    close: "Schließen",
    denied: "Das ist eine Sperrzone – hier lässt sich kein Punkt setzen.",
    crossed: (name) => `Die Route führt durch die Sperrzone „${name}“ – dorthin darf das Boot nicht.`,
    inside: (name) => `Das Boot ist in der Sperrzone „${name}“`,
    stopping: "die Mission wird angehalten",
  },
  editor: {
    polygon: "Scan nach Form",
    route: "Eigene Route",
    home: "Zuhause setzen",
    areaTip: "Bodenkarte – Scanfläche zeichnen",
    noPosition: "Die Karte hat noch keine Position – warte auf GPS.",
    scanning: "Es läuft gerade ein Scan. Halte ihn an, bevor du neu zeichnest.",
    homeFirst: "Setze zuerst das Zuhause.",
    mostPoints: (count: number) => `Höchstens ${count} Punkte.`,
    mostCorners: (count: number) => `Höchstens ${count} Ecken.`,
    fewCorners: "Die Fläche braucht mindestens 3 Punkte.",
    fewZoneCorners: "Tippe mindestens 3 Ecken der Fläche an.",
    noWayBack: "Tippe mindestens einen Punkt des Rückwegs an.",
    notConnected: "Das Boot ist nicht verbunden – verbinde das Tablet mit dem WLAN des Boots.",
    noLanes: "Diese Form lässt sich nicht scannen – verschiebe die Punkte.",
    noPoints: "Tippe mindestens einen Punkt der Route an.",
    area: "Ziehe die Fläche an ihren Platz, die Größe änderst du an den Ecken.",
    routeHint:
      "Tippe die Punkte der Route der Reihe nach an (am Ufer, an Kanten …), ziehe einen Punkt mit dem Finger. Am Ende bleibt das Boot dort.",
    zoneHint:
      "Tippe die Ecken der Sperrzone an (mindestens 3), ziehe eine Ecke mit dem Finger. Das Boot fährt dort nicht hin.",
    backHint:
      "Tippe die Punkte des Rückwegs der Reihe nach an, den letzten nahe dem Zuhause. Nach dem Scan fährt das Boot über sie heim.",
    targetHint: "Ziehe das Ziel oder tippe auf die Karte oder einen deiner Punkte.",
    homeHint: "Ziehe das Haus oder tippe auf der Karte an, wohin das Boot zurückkehren soll.",
    scanAsk:
      "Diese Fläche scannen? Das Boot fährt VON SELBST los.\nHalte die Fernbedienung bereit und behalte es im Auge.",
    /** What the battery has left is NaN when nobody knows. */
    cost: (percent: number, after: number) =>
      `Akku: Scan mit Rückfahrt ~${percent} %${Number.isNaN(after) ? "" : `, es bleiben ~${after} %`}.`,
    notInWater: "ℹ️ Das Boot meldet, dass es NICHT im Wasser ist – die Motoren laufen nicht an.",
    scan: "Scannen",
    routeAsk: (points: number) =>
      `Diese Route abfahren (${points} Punkte)? Das Boot fährt VON SELBST los und scannt den ganzen Weg.`,
    go: "Los",
    zoneAsk: "Name der Fläche (freiwillig):",
    zoneName: (number: number) => `Sperrzone ${number}`,
    zoneSaved: "✓ Sperrzone gespeichert.",
    backSaved: "✓ Rückweg gespeichert.",
  },
  trip: {
    button: "Zu einem Punkt",
    connectFirst: "Boot schicken: Verbinde zuerst das Boot (Autopilot).",
    title: "Boot zu einem Punkt schicken",
    close: "Schließen",
    atTarget: "Was es dort tun soll",
    inThisOrder: "(mehreres möglich, in dieser Reihenfolge)",
    stay: "Dort bleiben",
    goHome: "Heimfahrt",
    sendHere: "Boot hierher schicken",
    target: "Ziel",
    /** The note of a target that is a spot without one. */
    spot: "gespeicherter Punkt",
    fromBoat: "vom Boot",
    routeFirst: "Lege zuerst den Rückweg fest: Autopilot → Rückweg nach dem Scan → mein Rückweg.",
    back: { arc: "im Bogen", route: "auf deinem Rückweg" },
    noWay: { arc: "der Bogen ließ sich nicht berechnen", route: "der Rückweg ist nicht festgelegt" },
    noHome: "Das Boot hat kein Zuhause – wähle „Dort bleiben“ oder setze es.",
    ask: "Boot zu dem Punkt schicken?",
    atTheTarget: "Am Ziel:",
    comesHome: "Heimfahrt",
    stays: "bleibt dort",
    return: "Rückweg:",
    warning: "Das Boot fährt VON SELBST los. Halte die Fernbedienung bereit.",
    charge: (percent: number) => `⚠️ Der Akku des Boots hat nur noch ${percent} %!`,
    notInWater: "ℹ️ Das Boot meldet, dass es nicht im Wasser ist – die Motoren laufen nicht an.",
    underWay: "Das Boot fährt zu dem Punkt. STOP oder die Fernbedienung hält es an.",
  },
  home: {
    ask: (place) =>
      `Das ZUHAUSE des Boots hierher setzen?\n${place}\n\nHierher kommt das Boot zurück (Heimkehr, Notrückkehr). Das Zuhause bleibt für diesen Platz gespeichert, bis du es änderst.`,
    set: "Setzen",
    setting: "Zuhause wird gesetzt…",
    verified: (how, place) => `🏠 Zuhause gesetzt ${how} und vom Boot bestätigt: ${place}`,
    notTaken: "⚠️ Das Boot hat sein Zuhause nicht bestätigt. Setze es noch einmal, bevor du es losschickst.",
    how: {
      rucne: "von Hand",
      ulozeny: "(für diesen Platz gespeichert)",
      tablet10: "– das Boot war beim Tablet",
      sim: "(Simulation)",
    },
    writing: "🏠 Das Zuhause wird ins Boot geschrieben – versuch es in ein paar Sekunden noch einmal.",
    first:
      "🏠 Zuerst das Zuhause: Hol das Boot zu dir ans Ufer (bis 10 m vom Tablet), dann setzt es sich von selbst. Oder setze es von Hand (Mehr → Zuhause setzen).",
    again: "🏠 Zuerst das Zuhause: Setze es für diesen Platz (Mehr → Zuhause setzen).",
  },
  commands: {
    sendAndStart: "Senden und starten",
    sendAsk: "Route senden und Autopilot starten? Das Boot fährt VON SELBST los.",
    startAsk:
      "Autopilot starten? Das Boot fährt VON SELBST los.\nHalte die Fernbedienung bereit und behalte es im Blick.",
    start: "Starten",
    weakBattery: (level) => `⚠️ Der Akku des Bootes hat nur ${level} %! Es kommt vielleicht nicht zurück.`,
    notInWater:
      "ℹ️ Das Boot meldet, dass es NICHT im Wasser ist – die Motoren starten erst, wenn es im Wasser liegt.",
    planFirst: "Erst eine Route markieren und senden.",
    sendFirst: "Erst die (aktuelle) Route an das Boot senden.",
    sending: "Route wird gesendet…",
    notArrived: "Das Boot antwortet nicht und hat nicht die ganze Route. Sende sie noch einmal.",
    planChanged: "Der Plan hat sich beim Senden geändert. Sende ihn noch einmal.",
    planGone: "Das Boot kann nicht weiterfahren: Der Plan seiner Route ist weg. Sende einen neuen.",
    started: "Mission gestartet. STOP oder die Fernbedienung hält sie an.",
    saved: "Scan der Fläche fertig und gespeichert",
    finished: "✅ Scan fertig und gespeichert. Das Boot steht – wähle den nächsten Schritt im Autopiloten.",
    returning: "🏠 Das Boot kommt nach Hause (ohne zu scannen). STOP hält es wieder an.",
    comesBack: {
      arc: "Das Boot kommt in einem Bogen nach Hause.",
      route: "Das Boot kommt auf deiner Route nach Hause.",
    },
    stopStops: "STOP hält es wieder an.",
    noWay: {
      arc: "ℹ️ Der Bogen lässt sich nicht berechnen – Rückkehr auf klassische Art.",
      route:
        "ℹ️ Der Rückweg ist nicht gesetzt (oder gehört zu einem anderen Zuhause) – Rückkehr auf klassische Art.",
    },
    noHome:
      "■ Das Boot steht und hält die Position. Es hat kein Zuhause – hole es mit der Fernbedienung oder setze eines.",
    blocked:
      "Das Boot hält die Position – stelle „Rückweg nach dem Scan“ auf einen eigenen Rückweg oder hole es mit der Fernbedienung.",
    wayBlocked: "Das Boot hält die Position – hole es mit der Fernbedienung oder ändere den Rückweg.",
    notReturned:
      "⚠️ Das Boot hat seinen Heimweg nicht bekommen und hält die Position. Tippe auf „Nach Hause“ oder hole es mit der Fernbedienung.",
    homeAgain: "🏠 Das Boot fährt nicht nach Hause – der Befehl wird noch einmal gesendet.",
    notComing: (metres) =>
      `⚠️ Das Boot kommt nach dem Scan nicht nach Hause (es ist ${metres} m davon entfernt). Tippe auf „Nach Hause“ oder hole es mit der Fernbedienung.`,
    home: "Das Boot ist zu Hause",
    toTheEnd: "min bis zum Ende",
    finish: "Zu Ende führen",
    finishFrom: (point, points) => `Mission zu Ende führen (ab Punkt ${point}/${points})`,
    finishAsk: (point, left) =>
      `Die unfertige Mission zu Ende führen? Das Boot fährt zu Punkt ${point} und macht mit dem Rest der Fläche weiter (${left} Punkte). Es fährt VON SELBST los.`,
    tooFar: "Diese Route beginnt mehr als 2 km vom Boot entfernt – sie wurde nicht gesendet.",
  },
  guard: {
    returningHome: "Akku schwach – Heimkehr",
    lowBattery: "Akku schwach",
    need: (level, cost) => `Das Boot hat ${level} %, der Heimweg braucht ~${cost} %.`,
    byItself: (seconds) => `Das Boot kommt in ${seconds} s von selbst zurück.`,
    poorLink: "Schlechte Verbindung",
    poorLinkText:
      "Die Verbindung zum Boot ist schlecht. Das Boot hat eine eigene Notrückkehr (Firmware), du kannst es aber jetzt heimschicken.",
    goHome: "Jetzt zurück",
    cancel: "Abbrechen (5 min nicht erinnern)",
    no: "Nein, danke",
    returning: "Das Boot wird heimgerufen.",
    lost: (seconds) =>
      `Seit ${seconds} s keine Verbindung zum Boot – es kommt nach einer Weile von selbst zurück (Firmware), die App verbindet sich neu.`,
    back: (seconds) => `Verbindung zum Boot nach ${seconds} s wieder da.`,
  },
};
