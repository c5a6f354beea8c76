import type { Texts } from "..";

export const automap: Texts["automap"] = {
  waiting: "Várom a helyzetet – csatlakoztasd a hajót",
  centre: "Hajó",
  centreTip: "Középre a hajó",
  northTip: "Térkép észak felé",
  map: "Térkép",
  mapTip: "Alaptérkép: műhold / térkép (utcák, víz)",
  depths: "Mélységek",
  hardness: "Keménység",
  lines: "Vonalak",
  depthsTip: "Színes mélységtérkép a szkennelésekből – be / ki",
  hardnessTip: "Színes fenékkeménység-térkép a szkennelésekből – be / ki",
  linesTip: "Az útvonal vonalai és a hajó nyomai – mutat / elrejt",
  linkTip:
    "Útnapló: hol volt gyenge a kapcsolat vagy a GPS (zöld jó, narancs gyengébb, piros rossz, lila kimaradás)",
  emptyLog: "Az útnapló még üres – akkor íródik, amikor a hajó csatlakozik.",
  menu: {
    send: "Hajó küldése ide",
    openMap: "Megnyitás a térképen",
    changeIcon: "Ikon cseréje",
    delete: "Pont törlése",
    deleteAsk: "Törlöd ezt a pontot?",
    saved: (kind) => `A(z) „${kind}” pont elmentve a helyeid közé.`,
  },
  offline: {
    save: "A környék térképének mentése (offline)",
    missing:
      "Nincs internet, és ennek a helynek a részletes térképe nincs letöltve. Amíg van interneted (mobiladat), töltsd le: Robotpilóta → „A környék térképének mentése (offline)”.",
    missingUnseen:
      "Nincs internet, és ennek a helynek a részletes térképe nincs tárolva. Legközelebb nézd végig egyszer közelről, amíg van interneted.",
    areas: { ov: "Környéktérkép 10 km", here: "Részletek 3 km-re körülötted", lake: "A tó részletei" },
    begins: "letöltés a tabletre…",
    stopped: "A térkép letöltése leállt. Az app következő indítása után folytatódik.",
    incomplete: "A térkép egy részét nem sikerült letölteni. Az app újra megpróbálja, ha lesz internet.",
    cannotStore: "Ez a böngésző nem tudja offline menteni a térképet.",
    noRoom: "Nincs hely az eszközön a térképnek. Törölj róla valamit, és próbáld újra.",
    noPosition: "A térképnek még nincs pozíciója – várj a tablet GPS-ére, vagy csatlakoztasd a hajót.",
    preparing: "A térkép mentésének előkészítése…",
    saving: "A környék térképének mentése a tabletre:",
    failed: "sikertelen",
    noInternet: "A térkép nem lett elmentve – nincs internet. Csatlakozz rendes Wi-Fihez vagy mobiladathoz.",
    saved: (tiles: number) =>
      `✓ A környék térképe a tableten van (1,5 km sugár, ${tiles} csempe) – internet nélkül is látszik.`,
    someFailed: (tiles: number) => `Sikertelen: ${tiles}.`,
  },
  north: "North",
  link: "Link",
  mark: "Mark a spot",
  changeIcon: "Change icon",
  hide: "Hide",
  stopDownload: "Stop downloading the map",
};
