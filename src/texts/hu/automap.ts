/*
 * Provides the Hungarian wording for the map that follows the boat: layer switches, the menu of a
 * place, saving map tiles for offline use, and hints about the boat's position. Most entries are
 * fixed strings. Three are functions that put a name or a tile count into a sentence. The place
 * group covers the steps from no boat, through a connected boat without a position, to the
 * tablet's own dot.
 */
import type { Texts } from "..";

/**
 * Distances such as 10 km and 3 km in offline.areas, or 1,5 km in offline.saved, are plain words
 * here and not read from any setting. A changed download range therefore needs these texts changed
 * too. offline.missing also quotes the label in offline.save, so renaming that button means
 * editing both.
 */
export const automap: Texts["automap"] = {
  waiting: "Várom a helyzetet – csatlakoztasd a hajót",
  centre: "Hajó",
  centreTip: "Középre a hajó",
  northTip: "Térkép észak felé",
  depths: "Mélységek",
  hardness: "Keménység",
  lines: "Vonalak",
  depthsTip: "Színes mélységtérkép a felvételekből – be / ki",
  hardnessTip: "Színes keménységtérkép a felvételekből – be / ki",
  linesTip: "A tervezett útvonal és a hajó nyomvonala – be / ki",
  linkTip:
    "Útnapló: hol volt gyenge a kapcsolat vagy a GPS (zöld jó, narancs gyengébb, piros rossz, lila kimaradás)",
  emptyLog: "Az útnapló még üres – addig íródik, amíg a hajó csatlakoztatva van.",
  menu: {
    send: "Hajó küldése ide",
    openMap: "Megnyitás a térképen",
    changeIcon: "Ikon cseréje",
    delete: "Hely törlése",
    deleteAsk: "Törlöd ezt a helyet?",
    // The name goes in quotation marks after a colon, so it needs no Hungarian case ending: the
    // name "Hajó" gives "Elmentve a helyeid közé: „Hajó”." The parameter takes its type from
    // Texts.
    saved: (kind) => `Elmentve a helyeid közé: „${kind}”.`,
    shareHere: "Ennek a helynek a küldése",
  },
  offline: {
    save: "Térkép mentése (offline)",
    missing:
      "Nincs internet, és ennek a helynek a részletes térképe nincs letöltve. Amíg van interneted (mobilnet), töltsd le: Robotpilóta → „Térkép mentése (offline)”.",
    missingUnseen:
      "Nincs internet, és ennek a helynek a részletes térképe nincs tárolva. Legközelebb nézd végig egyszer közelről, amíg van interneted.",
    areas: { ov: "Környéktérkép 10 km", here: "Részletek 3 km-re körülötted", lake: "A tó részletei" },
    begins: "letöltés a tabletre…",
    stopped: "A térkép letöltése leállt. Az app következő indítása után folytatódik.",
    incomplete: "A térkép egy részét nem sikerült letölteni. Az app újra megpróbálja, ha lesz internet.",
    cannotStore: "Ez a böngésző nem tudja offline menteni a térképet.",
    noRoom: "Nincs hely az eszközön a térképnek. Törölj róla valamit, és próbáld újra.",
    noPosition: "A térképnek még nincs helyzete – várj a tablet GPS-ére, vagy csatlakoztasd a hajót.",
    preparing: "A térkép mentésének előkészítése…",
    saving: "A környék térképének mentése a tabletre:",
    failed: "sikertelen",
    noInternet:
      "A térképet nem sikerült elmenteni – nincs internet. Csatlakozz internetes Wi-Fire, vagy kapcsold be a mobilnetet.",
    // Hungarian keeps the noun singular after a number, so one form serves every count: 240 gives
    // "240 csempe", and 1 gives "1 csempe".
    saved: (tiles: number) =>
      `✓ A környék térképe a tableten van (1,5 km-es körzet, ${tiles} csempe) – internet nélkül is látszik.`,
    // Counts the tiles that failed, so 4 gives "Nem sikerült: 4 csempe." Zero would still be
    // reported as a failure; the caller has to decide whether to show it.
    someFailed: (tiles: number) => `Nem sikerült: ${tiles} csempe.`,
  },
  north: "Észak",
  link: "Kapcsolat",
  mark: "Hely megjelölése",
  changeIcon: "Ikon cseréje",
  hide: "Elrejtés",
  stopDownload: "A térkép letöltésének leállítása",
  place: {
    boat: "Hajó",
    noFix: "A hajó csatlakoztatva van, de még nincs GPS-helyzete (0/0). Várj szabad ég alatt.",
    waiting: "A hajó csatlakoztatva – várom a helyzetét…",
    tablet: "Narancssárga pont = tablet. Csatlakoztasd a hajót, hogy lásd a helyét.",
    none: "Csatlakoztasd a hajót – a térkép a helyére áll.",
  },
  telemetry: "telemetria",
};
