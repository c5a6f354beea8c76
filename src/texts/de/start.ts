/*
 * Supplies the German texts for signing in and out and for the legal part of the app. The terms
 * and the privacy notice are built first as lists of sections, then placed into the exported
 * object beside the consent gate and the withdrawal and deletion dialogs. Both lists must stay
 * above that object, because its initialiser reads them while the module loads and a constant
 * cannot be read before its own declaration has run. The legal texts describe how the app behaves,
 * so a change to storage, uploads or consent usually needs a matching change here.
 */
import type { LegalSection, Texts } from "..";

/**
 * Each section starts with its heading; a following string is a paragraph and a nested array is a
 * list of points, as in section 3. The strings use ordinary quotes, so {contact} and {site} are
 * not filled in by TypeScript: they stay literal until the displaying code replaces them, and
 * their spelling must survive editing. The same holds for the ** pairs around emphasised words.
 * Section 8 sends users to the menu entry „Rechtliches“, which is the text of legal.title below,
 * and says the app is unusable after withdrawal, as withdrawAsk does.
 */
const terms: LegalSection[] = [
  [
    "1. Die App und ihr Betreiber",
    "QLM Rize dur wird von **Veldorka** ({contact}) betrieben. Die Angaben zum Betreiber und die vollständigen Bedingungen stehen auf {site}.",
    "Die App zeigt Sonarscans von Futterbooten und wertet sie aus, hilft beim Steuern des Bootes und speichert deine Plätze und Einstellungen.",
  ],
  [
    "2. Zugang und Konto",
    "Bodenkarte und Bootssteuerung sind nur mit einem vom Administrator freigegebenen Konto nutzbar. Er kann den Zugang jederzeit einschränken oder entziehen.",
    "Für die Sicherheit deiner Anmeldung bist du verantwortlich. Du musst mindestens 16 Jahre alt sein; Jüngere brauchen die Zustimmung der Erziehungsberechtigten.",
  ],
  [
    "3. Sichere Nutzung und Steuerung des Bootes",
    [
      "**Du steuerst das Boot auf eigene Verantwortung.** Halte die Fernbedienung immer bereit: Sie hat Vorrang vor der App.",
      "Schicke das Boot nicht auf Menschen, Tiere oder Wasserfahrzeuge zu und nicht in gesperrte Bereiche. Es gelten die Regeln für Fischerei, Schifffahrt und Gewässer.",
      "Die App ist kein Navigations- oder Rettungsgerät. Tiefen und Karten sind Schätzungen aus Messdaten.",
      "Reichweite, Akku, GPS und Verbindung können ausfallen.",
    ],
  ],
  [
    "4. Beta-Funktionen",
    "Mit (beta) gekennzeichnete Funktionen wie die Sprachsteuerung sind Versuche und können ausfallen oder falsch reagieren. Nutze die Sprachsteuerung zuerst im Testmodus; den scharfen Modus schaltest du auf eigenes Risiko ein.",
    "Countdown und Stoppbefehl ersetzen weder deine Aufmerksamkeit noch die Fernbedienung.",
  ],
  [
    "5. Ergebnisse und Haftung",
    "Tiefen, Härte und Art des Bodens, Schlammdicke, Fische, Hindernisse, Futterplätze sowie Zeit- und Akkuangaben sind Schätzungen, keine Garantien. Für die Ergebnisse wird keine Gewähr übernommen.",
    "Die Haftung des Betreibers ist beschränkt, soweit das Gesetz es zulässt. Verbraucherrechte und die Haftung für Vorsatz und grobe Fahrlässigkeit bleiben unberührt.",
  ],
  [
    "6. Deine Inhalte und Nutzungsregeln",
    "Scans, Plätze und Einstellungen gehören dir. Du speicherst sie in deinem Konto und teilst sie nur mit Personen deiner Wahl.",
    "Verboten sind das Umgehen des Zugangs, das Stören des Betriebs, das Kopieren der App und rechtswidrige Nutzung.",
  ],
  [
    "7. Geistiges Eigentum und Dritte",
    "Die App und ihre Texte sind geschütztes Eigentum des Betreibers. Die Grundkarten stammen von Esri und OpenStreetMap zu deren Bedingungen; die Bibliotheken in der App werden nach ihren Lizenzen genutzt.",
    "Die App ist unabhängig und kein Produkt des Herstellers der Geräte, mit denen sie arbeitet.",
  ],
  [
    "8. Änderungen und Ende",
    "Die Bedingungen können sich ändern; eine neue Fassung wird dir gezeigt und muss erneut angenommen werden. Du kannst die Zustimmung im Menü unter „Rechtliches“ widerrufen; danach ist die App nicht nutzbar. Der Betreiber kann die App einschränken oder abschalten.",
  ],
  [
    "9. Anwendbares Recht",
    "Es gilt das Recht der Slowakischen Republik. Verbraucher können sich an die nationale Schlichtungsstelle wenden.",
  ],
];

/**
 * Uses the same section shape as the terms; section 3 shows that a paragraph may follow a list.
 * Several facts are stated more than once and must be changed together. What is uploaded while
 * signed in appears in sections 2 and 7, the 30-day limit for server logs in 2 and 5, and the
 * outside services for maps and weather in 2 and 4. The 30 days in section 1 are a different
 * limit, the time for answering requests. The minimum age of 16 in section 7 also appears in
 * section 2 of the terms.
 */
const privacy: LegalSection[] = [
  [
    "1. Verantwortlicher",
    "Veldorka ({contact}). Anfragen zu personenbezogenen Daten werden innerhalb von 30 Tagen beantwortet. Die vollständige Erklärung steht auf {site}.",
  ],
  [
    "2. Verarbeitete Daten",
    [
      "**Konto und Freigabe:** Kennung, Name und E-Mail deines Kontos beim Betreiber und der Stand der Freigabe.",
      "**Scans, Plätze, Angelplatz und Einstellungen:** Tiefen, Sonar, GPS-Spur und Fahrtzeit, deine Plätze. Sie liegen auf dem Gerät. Solange du angemeldet bist, werden Plätze, Angelplatz und hinzugefügte Scans auch in deinem Konto auf dem Server gespeichert, und neue Vermessungen kommen von selbst dorthin, wenn du das nicht ausschaltest; Einstellungen nur, wenn du es einschaltest. Auf der Festplatte des Servers sind sie nicht verschlüsselt.",
      "**Standort:** wird auf dem Gerät für Karte, Entfernungen und das Öffnen des richtigen Ortes verwendet. Gesendet wird er nur für die Wettervorhersage (Open-Meteo), als Kartenausschnitt beim Laden der Grundkarte (Esri, OpenStreetMap) und in Plätzen und Scans, die in deinem Konto gespeichert werden.",
      "**Stimme:** wird nur auf dem Gerät verarbeitet und als Ton weder gespeichert noch gesendet. Gespeichert werden nur Zahlenmerkmale der aufgenommenen Wörter und ein Protokoll der letzten Erkennungen; du löschst sie im Menü unter „Rechtliches“. Die Merkmale der Wörter liegen auch in deinem Konto, wenn du deine Einstellungen dort speicherst.",
      "**Technische Daten:** IP-Adresse beim Laden der App, der Grundkarten und der Updates, Serverprotokolle höchstens 30 Tage, Version der App.",
      "**Nachweis der Zustimmung:** Zeit und Fassung der angenommenen Texte und ein möglicher Widerruf, als Nachweis in deinem Konto auf dem Server gespeichert.",
    ],
  ],
  [
    "3. Zweck und Rechtsgrundlage",
    [
      "Vertragserfüllung, Artikel 6 Absatz 1 Buchstabe b DSGVO: die App, dein Konto und seine Funktionen.",
      "Berechtigtes Interesse, Buchstabe f: die Sicherheit des Dienstes.",
      "Einwilligung, Buchstabe a: Mikrofon und Teilen von Scans. Du kannst sie jederzeit widerrufen.",
    ],
    "Keine Werbung, kein Profiling, keine Analyse durch andere Firmen.",
  ],
  [
    "4. Empfänger",
    "Esri und OpenStreetMap (IP-Adresse und Kartenausschnitt), Open-Meteo (Koordinaten) und das Hosting des Betreibers. Daten werden weder verkauft noch veröffentlicht.",
  ],
  [
    "5. Speicherdauer",
    "Auf dem Gerät, bis du die Daten löschst oder die App deinstallierst. Auf dem Server, bis du sie löschst oder dein Konto schließt. Serverprotokolle höchstens 30 Tage.",
  ],
  [
    "6. Deine Rechte",
    "Auskunft, Berichtigung, Löschung, Einschränkung, Übertragbarkeit, Widerspruch und Widerruf der Einwilligung: Schreibe an {contact}. Beschwerden nimmt die slowakische Datenschutzbehörde entgegen.",
  ],
  [
    "7. Sicherheit und Daten auf dem Gerät",
    "Deine Scans sind auf der Festplatte des Servers nicht verschlüsselt. Der Server gibt sie nur dir und den Personen, mit denen du sie teilst.",
    "Scans, Plätze und Einstellungen liegen im Speicher der App auf dem Gerät. Solange du angemeldet bist, werden deine Plätze, dein Angelplatz und hinzugefügte Scans auch in deinem Konto gespeichert, und neue Vermessungen kommen von selbst dorthin, wenn du das unter „Meine Scans“ nicht ausschaltest. Einstellungen kommen nur dorthin, wenn du „Einstellungen im Konto“ einschaltest.",
    "Du löschst sie in der App oder über die App-Daten in Android. Die App ist nicht für Personen unter 16 Jahren gedacht.",
  ],
];

/**
 * The gate has separate introductions for a first visit and for changed terms. Its three checks
 * are distinct statements: agreeing to the terms, taking note of the privacy notice, and accepting
 * responsibility for steering. Withdrawing consent and erasing data are separate choices, so
 * alsoData comes with both deleteToo and keepData, whereas everythingAsk announces both at once.
 * Both questions say that server scans and the backup folder remain, so deletion must leave those
 * alone. Use voiceHereOnly instead of voiceDone when the account still holds a copy of the voice
 * data.
 */
export const start: Texts["start"] = {
  signOutLater:
    "Abmelden geht jetzt nicht: Das Boot ist verbunden oder eine Messung läuft, und ohne Internet könntest du dich nicht wieder anmelden.",
  autopilot: "Autopilot",
  testMode: "Testmodus",
  testLoading: "Test-ZIP wird geladen…",
  signOut: "Abmelden",
  signOutAsk: "Von QLM Rize dur abmelden? Scans auf dem Tablet bleiben gespeichert.",
  signOutUnsent:
    "Noch ist nicht alles in deinem Konto. Der Rest bleibt auf diesem Gerät und kommt dorthin, sobald du dich hier wieder anmeldest.",
  signOutOk: "Abmelden",
  menu: "Menü",
  legal: {
    title: "Rechtliches",
    terms: "Nutzungsbedingungen",
    privacy: "Datenschutzhinweise (DSGVO)",
    sections: { terms, privacy },
    gate: {
      changed: "Die Bedingungen haben sich geändert. Lies sie und stimme erneut zu.",
      first:
        "Lies vor der Nutzung die Nutzungsbedingungen und die Datenschutzhinweise und stimme zu. Ohne Zustimmung ist die App nicht nutzbar.",
      checks: [
        "Ich habe die Nutzungsbedingungen gelesen und stimme ihnen zu.",
        "Ich habe die Datenschutzhinweise gelesen und nehme sie zur Kenntnis.",
        "Ich verstehe, dass ich das Boot auf eigene Verantwortung steuere und die Fernbedienung immer bereithalten muss.",
      ],
      accept: "Zustimmen und weiter",
      decline: "Ich stimme nicht zu",
      declined: "Ohne Zustimmung ist die App nicht nutzbar.",
      again: "Noch einmal lesen",
      exit: "App schließen",
    },
    open: "Bedingungen und Datenschutz",
    given: "Zugestimmt am:",
    withdraw: "Zustimmung widerrufen",
    withdrawAsk:
      "Zustimmung widerrufen? Die App wird neu geladen und ist ohne neue Zustimmung nicht nutzbar.",
    alsoData:
      "Auch alle Daten auf diesem Gerät löschen (Scans, Plätze, Einstellungen)? Scans auf dem Server und Sicherungen im Ordner Download/QLM-zaloha bleiben.",
    deleteToo: "Daten auch löschen",
    keepData: "Daten behalten",
    voice: "Sprachdaten löschen",
    voiceAsk: "Die aufgenommenen Wörter und das Erkennungsprotokoll löschen?",
    voiceDone: "Sprachdaten gelöscht.",
    voiceHereOnly:
      "Sprachdaten auf diesem Gerät gelöscht. In deinem Konto liegt noch eine Kopie: Lösche sie noch einmal, wenn du online bist.",
    everything: "Alle Daten auf dem Gerät löschen",
    everythingAsk:
      "Alle Daten auf diesem Gerät löschen (Scans, Plätze, Einstellungen) und die Zustimmung widerrufen? Scans auf dem Server und Sicherungen im Ordner Download/QLM-zaloha bleiben. Das lässt sich nicht rückgängig machen.",
    erase: "Löschen",
  },
};
