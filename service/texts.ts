/** The service's own texts: the answers to refused requests and the account pages. */

import type { FastifyRequest } from "fastify";

export const LANGUAGES = ["sk", "en", "cs", "hu", "de"] as const;
export type Language = (typeof LANGUAGES)[number];

export const isLanguage = (code: unknown): code is Language => LANGUAGES.some((known) => known === code);

const en = {
  errors: {
    malformed: "The request can't be read.",
    unknown: "Not found.",
    tooLarge: "The data is too large.",
    full: "There is no more room in your account. Delete some scans.",
    diskFull: "The service's disk is full. Delete some scans or tell the administrator.",
    outdatedState: "Your spots and settings have just been changed on another device. Try again.",
    busy: "Too many requests at once. Try again in a moment.",
    wrongSignIn: "Wrong e-mail or password.",
    tooMany: "Too many attempts. Wait a quarter of an hour and try again.",
    signedOut: "You are signed out. Sign in again.",
    notApproved: "Your account is waiting for the administrator's approval.",
    outdatedPage: "The page is out of date. Load it again.",
    noSuchUser: "There is no user with this e-mail or number.",
    ownAccount: "This is your own account.",
    emailTaken: "This e-mail already has an account.",
    wrongEmail: "Enter a valid e-mail address.",
    shortPassword: "The password needs at least 8 characters.",
    failed: "The service failed. Try again later.",
    notBuilt: "The app is being built. Try again in a moment.",
  },
  signIn: "Sign in",
  signOut: "Sign out",
  unsent:
    "Not everything is in your account yet. The rest stays on this device and goes up when you sign in here again.",
  register: "Register",
  openMap: "Open the map",
  signedIn: "Signed in:",
  approved: "You have access to the map.",
  welcome: "Maps of the lake bottom from your bait boat's sonar.",
  forgotten: "Forgot your password? The administrator of this service gives you a new one.",
  registerLead: "An administrator approves new accounts.",
  name: "Name",
  email: "E-mail",
  password: "Password (at least 8 characters)",
  registered: "Your account is ready. Sign in and ask for approval.",
  offline: "The service isn't answering. Try again.",
  tabletApp: "App for the tablet",
  noPackage: "This service has no installation package. You can use the app here in the browser.",
};

export type Texts = typeof en;
export type ErrorText = keyof Texts["errors"];

const sk: Texts = {
  errors: {
    malformed: "Požiadavka sa nedá prečítať.",
    unknown: "Nenájdené.",
    tooLarge: "Údaje sú príliš veľké.",
    full: "V účte už nie je miesto. Zmaž niektoré skeny.",
    diskFull: "Disk služby je plný. Zmaž niektoré skeny alebo to povedz správcovi.",
    outdatedState: "Tvoje miesta a nastavenia sa práve zmenili na inom zariadení. Skús to znova.",
    busy: "Príliš veľa požiadaviek naraz. Skús to o chvíľu.",
    wrongSignIn: "Nesprávny e-mail alebo heslo.",
    tooMany: "Príliš veľa pokusov. Počkaj štvrťhodinu a skús znova.",
    signedOut: "Si odhlásený. Prihlás sa znova.",
    notApproved: "Tvoj účet čaká na schválenie správcom.",
    outdatedPage: "Stránka je zastaraná. Načítaj ju znova.",
    noSuchUser: "Používateľ s týmto e-mailom ani číslom neexistuje.",
    ownAccount: "Toto je tvoj vlastný účet.",
    emailTaken: "Tento e-mail už má účet.",
    wrongEmail: "Zadaj platnú e-mailovú adresu.",
    shortPassword: "Heslo musí mať aspoň 8 znakov.",
    failed: "Služba zlyhala. Skús to neskôr.",
    notBuilt: "Appka sa práve zostavuje. Skús to o chvíľu.",
  },
  signIn: "Prihlásiť sa",
  signOut: "Odhlásiť sa",
  unsent:
    "V tvojom účte ešte nie je všetko. Zvyšok ostane v tomto zariadení a odošle sa, keď sa tu znova prihlásiš.",
  register: "Zaregistrovať sa",
  openMap: "Otvoriť mapu",
  signedIn: "Prihlásený:",
  approved: "Máš prístup k mape.",
  welcome: "Mapy dna jazera zo sonaru tvojej zavážacej loďky.",
  forgotten: "Zabudol si heslo? Nové ti dá správca tejto služby.",
  registerLead: "Nové účty schvaľuje správca.",
  name: "Meno",
  email: "E-mail",
  password: "Heslo (aspoň 8 znakov)",
  registered: "Účet je hotový. Prihlás sa a požiadaj o schválenie.",
  offline: "Služba neodpovedá. Skús znova.",
  tabletApp: "Appka do tabletu",
  noPackage: "Táto služba nemá inštalačný balík. Appku môžeš používať tu v prehliadači.",
};

const cs: Texts = {
  errors: {
    malformed: "Požadavek nelze přečíst.",
    unknown: "Nenalezeno.",
    tooLarge: "Data jsou příliš velká.",
    full: "V účtu už není místo. Smaž některé skeny.",
    diskFull: "Disk služby je plný. Smaž některé skeny, nebo to řekni správci.",
    outdatedState: "Tvoje místa a nastavení se právě změnily na jiném zařízení. Zkus to znovu.",
    busy: "Příliš mnoho požadavků najednou. Zkus to za chvíli.",
    wrongSignIn: "Nesprávný e-mail nebo heslo.",
    tooMany: "Příliš mnoho pokusů. Počkej čtvrt hodiny a zkus to znovu.",
    signedOut: "Jsi odhlášený. Přihlas se znovu.",
    notApproved: "Tvůj účet čeká na schválení správcem.",
    outdatedPage: "Stránka je zastaralá. Načti ji znovu.",
    noSuchUser: "Uživatel s tímto e-mailem nebo číslem neexistuje.",
    ownAccount: "Toto je tvůj vlastní účet.",
    emailTaken: "Tento e-mail už má účet.",
    wrongEmail: "Zadej platnou e-mailovou adresu.",
    shortPassword: "Heslo musí mít aspoň 8 znaků.",
    failed: "Služba selhala. Zkus to později.",
    notBuilt: "Aplikace se právě sestavuje. Zkus to za chvíli.",
  },
  signIn: "Přihlásit se",
  signOut: "Odhlásit se",
  unsent:
    "Ve tvém účtu ještě není všechno. Zbytek zůstane v tomto zařízení a odešle se, až se tu znovu přihlásíš.",
  register: "Zaregistrovat se",
  openMap: "Otevřít mapu",
  signedIn: "Přihlášen:",
  approved: "Máš přístup k mapě.",
  welcome: "Mapy dna jezera ze sonaru tvé zavážecí loďky.",
  forgotten: "Zapomněl jsi heslo? Nové ti dá správce této služby.",
  registerLead: "Nové účty schvaluje správce.",
  name: "Jméno",
  email: "E-mail",
  password: "Heslo (aspoň 8 znaků)",
  registered: "Účet je hotový. Přihlas se a požádej o schválení.",
  offline: "Služba neodpovídá. Zkus to znovu.",
  tabletApp: "Aplikace do tabletu",
  noPackage: "Tato služba nemá instalační balíček. Aplikaci můžeš používat tady v prohlížeči.",
};

const hu: Texts = {
  errors: {
    malformed: "A kérés nem olvasható.",
    unknown: "Nem található.",
    tooLarge: "Az adat túl nagy.",
    full: "Nincs több hely a fiókodban. Törölj néhány felvételt.",
    diskFull: "A szolgáltatás lemeze megtelt. Törölj néhány felvételt, vagy szólj az adminisztrátornak.",
    outdatedState: "A helyeid és beállításaid épp megváltoztak egy másik eszközön. Próbáld újra.",
    busy: "Túl sok kérés egyszerre. Próbáld újra egy perc múlva.",
    wrongSignIn: "Hibás e-mail vagy jelszó.",
    tooMany: "Túl sok próbálkozás. Várj negyed órát, és próbáld újra.",
    signedOut: "Ki vagy jelentkezve. Jelentkezz be újra.",
    notApproved: "A fiókod az adminisztrátor jóváhagyására vár.",
    outdatedPage: "Az oldal elavult. Töltsd be újra.",
    noSuchUser: "Nincs felhasználó ezzel az e-mail-címmel vagy számmal.",
    ownAccount: "Ez a saját fiókod.",
    emailTaken: "Ehhez az e-mailhez már tartozik fiók.",
    wrongEmail: "Adj meg érvényes e-mail-címet.",
    shortPassword: "A jelszó legalább 8 karakter legyen.",
    failed: "Hiba történt a szolgáltatásban. Próbáld újra később.",
    notBuilt: "Az app épp készül. Próbáld újra egy perc múlva.",
  },
  signIn: "Bejelentkezés",
  signOut: "Kijelentkezés",
  unsent:
    "Még nincs minden a fiókodban. A többi ezen az eszközön marad, és feltöltődik, amikor itt újra bejelentkezel.",
  register: "Regisztráció",
  openMap: "Térkép megnyitása",
  signedIn: "Bejelentkezve:",
  approved: "Hozzáférsz a térképhez.",
  welcome: "Tófenéktérképek az etetőhajód szonárjából.",
  forgotten: "Elfelejtetted a jelszavad? A szolgáltatás adminisztrátora ad újat.",
  registerLead: "Az új fiókokat adminisztrátor hagyja jóvá.",
  name: "Név",
  email: "E-mail",
  password: "Jelszó (legalább 8 karakter)",
  registered: "A fiókod elkészült. Jelentkezz be, és kérj jóváhagyást.",
  offline: "A szolgáltatás nem válaszol. Próbáld újra.",
  tabletApp: "App a tabletre",
  noPackage: "Ennek a szolgáltatásnak nincs telepítőcsomagja. Az appot itt, a böngészőben használhatod.",
};

const de: Texts = {
  errors: {
    malformed: "Die Anfrage ist nicht lesbar.",
    unknown: "Nicht gefunden.",
    tooLarge: "Die Daten sind zu groß.",
    full: "In deinem Konto ist kein Platz mehr. Lösche einige Scans.",
    diskFull:
      "Die Festplatte des Dienstes ist voll. Lösche einige Scans oder sag dem Administrator Bescheid.",
    outdatedState:
      "Deine Plätze und Einstellungen wurden gerade auf einem anderen Gerät geändert. Versuch es noch einmal.",
    busy: "Zu viele Anfragen auf einmal. Versuch es gleich noch einmal.",
    wrongSignIn: "Falsche E-Mail oder falsches Passwort.",
    tooMany: "Zu viele Versuche. Warte eine Viertelstunde und versuch es noch einmal.",
    signedOut: "Du bist abgemeldet. Melde dich erneut an.",
    notApproved: "Dein Konto wartet auf die Freigabe durch den Administrator.",
    outdatedPage: "Die Seite ist veraltet. Lade sie neu.",
    noSuchUser: "Es gibt keinen Benutzer mit dieser E-Mail oder Nummer.",
    ownAccount: "Das ist dein eigenes Konto.",
    emailTaken: "Zu dieser E-Mail gibt es schon ein Konto.",
    wrongEmail: "Gib eine gültige E-Mail-Adresse ein.",
    shortPassword: "Das Passwort braucht mindestens 8 Zeichen.",
    failed: "Im Dienst ist ein Fehler aufgetreten. Versuch es später noch einmal.",
    notBuilt: "Die App wird gerade erstellt. Versuch es gleich noch einmal.",
  },
  signIn: "Anmelden",
  signOut: "Abmelden",
  unsent:
    "Noch ist nicht alles in deinem Konto. Der Rest bleibt auf diesem Gerät und kommt dorthin, sobald du dich hier wieder anmeldest.",
  register: "Registrieren",
  openMap: "Karte öffnen",
  signedIn: "Angemeldet:",
  approved: "Du hast Zugang zur Karte.",
  welcome: "Karten vom Seegrund aus dem Sonar deines Futterbootes.",
  forgotten: "Passwort vergessen? Der Administrator dieses Dienstes gibt dir ein neues.",
  registerLead: "Neue Konten gibt ein Administrator frei.",
  name: "Name",
  email: "E-Mail",
  password: "Passwort (mindestens 8 Zeichen)",
  registered: "Dein Konto ist bereit. Melde dich an und bitte um Freigabe.",
  offline: "Der Dienst antwortet nicht. Versuch es noch einmal.",
  tabletApp: "App für das Tablet",
  noPackage: "Dieser Dienst hat kein Installationspaket. Du kannst die App hier im Browser benutzen.",
};

export const texts: Record<Language, Texts> = { sk, en, cs, hu, de };

/** The language asked for in the address, else the first one that the browser prefers and the service speaks. */
export function languageOf(request: FastifyRequest): Language {
  const { lang } = request.query as Record<string, unknown>;
  if (isLanguage(lang)) return lang;
  const preferred = (request.headers["accept-language"] ?? "").split(",");
  return preferred.map((entry) => entry.trim().slice(0, 2).toLowerCase()).find(isLanguage) ?? "en";
}
