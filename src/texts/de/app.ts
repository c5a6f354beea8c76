/*
 * Collects the German wording that the app as a whole needs: loading and storage notices, the
 * choice of mode, the account states, the buttons of the dialogs and the messages about updates.
 * Everything is a fixed string in nested groups, so reading it has no effect and needs no
 * preparation. The account and dialogs groups carry sentences that also stand in account.ts and
 * dialogs.ts of the same language, so a change of wording has to be made in both places.
 */
import type { Texts } from "..";

/**
 * Button names are quoted inside other texts: updates.lines.ready names refresh, oldToast names
 * oldGet, and the first of the packageSteps names apkOk. Rename them together. The word in
 * refreshNew contains an invisible soft hyphen, which lets a browser break it on a narrow button;
 * retyping the word loses it. The packageSteps use a template literal for its real line breaks,
 * and its later lines start at the margin because any indentation would become part of the text.
 * The paragraphs of newApp.text are parted by \n\n instead.
 */
export const app: Texts["app"] = {
  leaveLater:
    "Jetzt geht das nicht: Das Boot ist verbunden oder eine Messung läuft, und ohne die App könntest du das Boot nicht anhalten.",
  notStored: "Der Speicher des Geräts ist voll: Die Änderung wurde NICHT gespeichert.",
  loading: "Karte wird geladen",
  loaded: "Karte geladen",
  mode: {
    title: "App-Modus",
    simple: "Einfach",
    adv: "Erweitert",
  },
  exportFailed: "Der Export ist fehlgeschlagen.",
  account: {
    logIn: "Anmelden",
    ended:
      "Deine Anmeldung ist abgelaufen. Was du jetzt hinzufügst, bleibt auf diesem Gerät und kommt in dein Konto, sobald du dich wieder anmeldest.",
    guest: "Die Bodenkarte öffnet sich, sobald du angemeldet bist und dein Konto freigegeben ist.",
    guestNext: "Melde dich an oder registriere dich und bitte den Administrator um Freigabe.",
    waiting: "Dein Konto wartet auf die Freigabe durch den Administrator.",
    waitingNext: "Sobald du Zugang hast, kannst du Bodenkarten öffnen und das Boot steuern.",
  },
  dialogs: {
    cancel: "Abbrechen",
    close: "Schließen",
    save: "Speichern",
    remove: "Löschen",
    yes: "Ja",
    closeMessage: "Meldung schließen",
    enterValue: "Wert eingeben",
    notice: "Wichtiger Hinweis",
    sure: "Bist du sicher?",
    confirm: "Aktion bestätigen",
    understood: "Verstanden",
  },
  partMissing: "Das konnte nicht geladen werden. Versuch es mit Internet noch einmal.",
  partOutdated: "Die App hat eine neue Version. Aktualisiere sie, dann öffnet sich das.",
  storesNothing:
    "Nicht gespeichert: Dieser Browser lässt die App nichts speichern. Du kannst es in seinen Einstellungen erlauben.",
  updates: {
    lines: {
      checking: "App-Update: wird geprüft…",
      current: "App-Update: Du hast die neueste Version.",
      downloading: "App-Update: Neue Version wird geladen…",
      ready: "App-Update: Eine neue Version ist bereit – drücke „Aktualisieren“.",
      offline:
        "App-Update: kein Internet. Verbinde das Tablet (WLAN oder mobile Daten), dann lädt die neue Version von selbst.",
      failed: "App-Update: Server nicht erreichbar, die App versucht es wieder.",
    },
    noInternet:
      "Die App kann nicht aktualisiert werden – verbinde das Tablet mit dem Internet (WLAN oder mobile Daten). Die neue Version lädt dann von selbst.",
    refresh: "Aktualisieren",
    refreshNew: "Neue Version – Aktuali­sieren",
    busyAsk:
      "Das Boot ist verbunden oder eine Messung läuft. Nach dem Aktualisieren lädt die App neu und verbindet das Boot von selbst (eine Mission läuft im Boot weiter, die App folgt ihr nach einigen Sekunden wieder). Jetzt aktualisieren?",
    failed:
      "Aktualisieren fehlgeschlagen. Schließe die App ganz und öffne sie wieder – beim Start lädt die neue Version.",
    oldTitle: "Eine neue Version der App ist verfügbar",
    oldGet: "Neue App laden",
    oldToast: "Eine neue Version der App ist verfügbar. Öffne das Menü und tippe auf „Neue App laden“.",
    apkTitle: "Neue App-Version",
    apkOk: "Laden",
    copied: "Der Link ist kopiert. Füge ihn im Chrome-Browser ein.",
    openInBrowser: "Im Browser öffnen:",
    newApp: {
      title: "Neue App",
      ok: "App laden",
      later: "Später",
      text: "Diduzu Dod ist jetzt eine eigene App, „QLM Diduzu Dod“ – sie startet sofort, auch ohne Internet, und aktualisiert sich selbst. Lade sie und melde dich mit demselben Konto an.\n\nScans, die nur in dieser App liegen, lade zuerst in die Cloud („Meine Scans“ → „Hochladen“), die neue App sieht sie nicht.",
    },
    versionReady: "Neue Version bereit",
    later: "Später",
    refreshing: "Wird aktualisiert…",
    packageSteps: `1) Tippe auf „Laden“: Der Browser öffnet sich und lädt die Datei der App.
2) Ist sie da, tippe darauf (in der Benachrichtigung oder bei den Downloads) und dann auf Installieren.
3) Fragt Android, ob es aus dieser Quelle installieren darf, erlaube es (einmal genügt).
Du bleibst angemeldet, und deine Daten bleiben erhalten.`,
  },
};
