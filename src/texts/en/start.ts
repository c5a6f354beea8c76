/*
 * Holds the English wording for the menu, signing out, legal information and the consent gate,
 * together with the full terms and privacy texts. Both legal texts are arrays of sections: a
 * heading first, then paragraphs, with a nested array wherever bullets are wanted. They aren't
 * exported by themselves and leave the module only through `start.legal.sections`. The list of
 * processed data is built first and placed whole into the privacy text. `{contact}` and `{site}`
 * sit in ordinary quoted strings, so they are still literal text when the module has loaded, and a
 * translation or rewording has to keep them letter for letter.
 */
import type { LegalSection } from "..";

/** `**…**` is bold, and a list within a section stands for bullets. The page fills in the operator's data. */
const terms: LegalSection[] = [
  [
    "1. The app and its operator",
    "QLM Rize dur is operated by **Veldorka** ({contact}). The operator's details and the full terms are at {site}.",
    "The app shows and evaluates sonar scans of bait boats, helps to control the boat, and stores your spots and settings.",
  ],
  [
    "2. Access and account",
    "Only accounts approved by the administrator may use the bottom map and the boat control. The administrator may restrict or withdraw access at any time.",
    "You are responsible for keeping your password safe. You must be 16 or older; younger users need a guardian's consent.",
  ],
  [
    "3. Safe use and boat control",
    [
      "**You control the boat at your own responsibility.** Keep the physical remote control at hand: it overrides the app.",
      "Do not send the boat towards people, animals or vessels, nor into forbidden areas. Fishing, navigation and local rules apply.",
      "The app is not a navigation or rescue device. Its depths and maps are estimates from measured data.",
      "Range, battery, GPS and the link can fail.",
    ],
  ],
  [
    "4. Beta functions",
    "Functions marked (beta), such as voice control, are experimental and may fail or react wrongly. Use voice control in its test mode first; you switch on its live mode at your own risk.",
    "The countdown and the stop command replace neither your attention nor the remote control.",
  ],
  [
    "5. Results and liability",
    "Depths, bottom hardness and type, silt thickness, fish, snags, feeding spots and the time and battery figures are estimates, not guarantees. The app comes without any warranty of its results.",
    "The operator's liability is limited as far as the law allows. Consumer rights and liability for intent and gross negligence are not affected.",
  ],
  [
    "6. Your content and the rules of use",
    "Scans, spots and settings are yours. You store them in your account and share them only with people of your choice.",
    "Bypassing access, disturbing operation, copying the app and unlawful use are forbidden.",
  ],
  [
    "7. Intellectual property and third parties",
    "The app and its texts are the operator's protected property. Base maps come from Esri and OpenStreetMap under their terms; the libraries in the app are used under theirs.",
    "The app is independent and not a product of the maker of the devices it works with.",
  ],
  [
    "8. Changes and termination",
    "The terms may change; a changed version is shown to you and must be accepted again. You can withdraw your consent in the menu under “Legal information”; after that the app cannot be used. The operator may restrict or switch off the app.",
  ],
  [
    "9. Governing law",
    "The law of the Slovak Republic applies. Consumers may turn to the national body for alternative dispute resolution.",
  ],
];

/** What the app stores and sends. */
const dataProcessed = [
  "**Your account and its approval:** the identifier, name and e-mail of your account with the operator, and whether it is approved.",
  "**Scans, spots, swim and settings:** depths, sonar, GPS track and times of the trip, your points. They are on the device. While you are signed in, your spots, your swim and the scans you add are also saved to your account on the server, and new surveys are saved there by themselves unless you turn that off; settings only if you turn that on. They are not encrypted on the server's disk.",
  "**Location:** used on the device for the map, for distances and to open the right place. It is sent only for the weather forecast (Open-Meteo), as the map area when base maps are downloaded (Esri, OpenStreetMap), and within the spots and scans saved to your account.",
  "**Voice:** processed on the device only, and neither stored nor sent as sound. Only numeric features of the words you recorded and a log of the latest recognitions are stored; you delete them in the menu under “Legal information”. The features are also in your account if you keep your settings there.",
  "**Technical data:** IP address when the app, base maps and updates are downloaded, server logs for at most 30 days, app version.",
  "**Records of consent:** when you accepted which version of the texts and whether you withdrew, kept in your account on the server as proof.",
];

/**
 * Section 2 takes `dataProcessed` as its nested list, so its six entries become bullets. The array
 * is read as soon as this constant is built, so it has to be declared above; moved below, the
 * import would throw. Section 3 shows that a paragraph may follow a list. The numbers are part of
 * the headings, so inserting a section means renumbering the later ones by hand. Some facts stand
 * in two places and must change together: the 30 days for server logs in `dataProcessed` and
 * section 5, saving to the account in `dataProcessed` and section 7, the age of 16 here and in the
 * terms.
 */
const privacy: LegalSection[] = [
  [
    "1. Controller",
    "Veldorka ({contact}). Requests about your personal data are answered within 30 days. The full notice is at {site}.",
  ],
  ["2. Data processed", dataProcessed],
  [
    "3. Purpose and legal basis",
    [
      "Performance of the contract, article 6(1)(b) of the GDPR: the app, your account and its functions.",
      "Legitimate interest, point (f): the security of the service.",
      "Consent, point (a): the microphone and the sharing of scans. You can withdraw it at any time.",
    ],
    "There is no advertising, no profiling and no analytics by other companies.",
  ],
  [
    "4. Recipients",
    "Esri and OpenStreetMap (IP address and map area), Open-Meteo (coordinates) and the operator's hosting. Data are neither sold nor published.",
  ],
  [
    "5. Retention",
    "On the device until you delete the data or uninstall the app. On the server until you delete them or close your account. Server logs at most 30 days.",
  ],
  [
    "6. Your rights",
    "Access, rectification, erasure, restriction, portability, objection and withdrawal of consent: write to {contact}. You may complain to the Slovak data protection authority.",
  ],
  [
    "7. Security and data on the device",
    "Your scans are not encrypted on the server's disk. The server gives them only to you and to the people you share them with.",
    "Scans, spots and settings are kept in the app's storage on the device. While you are signed in, your spots, your swim and the scans you add are also saved to your account, and new surveys are saved there by themselves unless you turn that off in “My scans”. Settings go there only if you turn on “Settings in account”.",
    "You delete them in the app or by clearing the app's data in Android. The app is not meant for persons under 16.",
  ],
];

/**
 * In `legal`, `terms` and `privacy` are only titles, while the documents themselves are under
 * `sections` with the same two keys. The three `gate.checks` are separate statements, for the
 * terms, the privacy policy and the control of the boat, so a change to one of these duties
 * touches its own sentence. `alsoData` and `everythingAsk` both say what deletion covers and what
 * remains on the server and in the backup folder; they must keep saying the same. `voiceHereOnly`
 * differs from `voiceDone` in that a copy is left in the account and has to be deleted again
 * online. Labels such as `signOut` and `signOutOk` are equal here but stay separate keys, so each
 * can be reworded alone.
 */
export const start = {
  signOutLater:
    "You can't sign out now: the boat is connected or a measurement is running, and without internet you couldn't sign in again.",
  autopilot: "Autopilot",
  testMode: "Test mode",
  testLoading: "loading the test ZIP…",
  signOut: "Sign out",
  signOutAsk: "Sign out of QLM Rize dur? Scans saved on the tablet stay there.",
  signOutUnsent:
    "Not everything is in your account yet. The rest stays on this device and goes up when you sign in here again.",
  signOutOk: "Sign out",
  menu: "Menu",
  legal: {
    title: "Legal information",
    terms: "Terms of use",
    privacy: "Privacy (GDPR)",
    sections: { terms, privacy },
    gate: {
      changed: "The terms have changed. Read them and agree again.",
      first:
        "Before using the app, read and agree to the Terms of use and the Privacy policy. Without consent the app cannot be used.",
      checks: [
        "I have read the Terms of use and I agree to them.",
        "I have read the Privacy policy and I acknowledge it.",
        "I understand that I control the boat at my own responsibility and that I must always keep the physical controller at hand.",
      ],
      accept: "I agree and continue",
      decline: "I do not agree",
      declined: "Without consent the app cannot be used.",
      again: "Read again",
      exit: "Close the app",
    },
    open: "Terms and privacy",
    given: "Consent given:",
    withdraw: "Withdraw consent",
    withdrawAsk: "Withdraw consent? The app will reload and cannot be used without new consent.",
    alsoData:
      "Also delete all data on this device (scans, spots, settings)? Scans on the server and backups in the Download/QLM-zaloha folder remain.",
    deleteToo: "Delete data too",
    keepData: "Keep the data",
    voice: "Delete voice data",
    voiceAsk: "Delete the recorded voice words and the recognition log?",
    voiceDone: "Voice data deleted.",
    voiceHereOnly:
      "Voice data deleted on this device. Your account still has a copy: delete it again when you are online.",
    everything: "Delete all data on the device",
    everythingAsk:
      "Delete all data on this device (scans, spots, settings) and withdraw consent? Scans on the server and backups in the Download/QLM-zaloha folder remain. This cannot be undone.",
    erase: "Delete",
  },
};
