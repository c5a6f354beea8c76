/*
 * Supplies the Hungarian texts for signing out, the menu, and the legal part with its consent
 * gate. The two legal documents are built first as arrays of sections, and the exported object
 * then takes them in under legal.sections. Their strings are plain data: {contact} and {site} are
 * not template expressions, and the ** pairs are ordinary characters, so they remain in the text
 * until the code that shows it handles them. The constants are evaluated in order when the module
 * loads, so dataProcessed has to stand above privacy, and both documents above start.
 */
import type { LegalSection, Texts } from "..";

/** What the app stores and sends, in the privacy notice. */
const dataProcessed = [
  "**Fiók és jóváhagyás:** a fiókod azonosítója, neve és e-mail-címe az üzemeltetőnél, valamint a jóváhagyás állapota.",
  "**Felvételek, helyek, horgászállás és beállítások:** mélységek, szonár, GPS-nyomvonal és menetidő, a pontjaid. Az eszközön vannak. Amíg be vagy jelentkezve, a helyek, a horgászállás és a hozzáadott felvételek a szerveren lévő fiókodba is bekerülnek, az új mérések pedig maguktól kerülnek oda, ha ezt ki nem kapcsolod; a beállítások csak akkor, ha bekapcsolod. A szerver lemezén nincsenek titkosítva.",
  "**Helyzet:** az eszközön használjuk a térképhez, a távolságokhoz és a megfelelő hely megnyitásához. Csak az időjárás-előrejelzéshez (Open-Meteo) küldjük el, az alaptérkép letöltésekor térképrészletként (Esri, OpenStreetMap), valamint a fiókodba mentett helyekben és felvételekben.",
  "**Hang:** csak az eszközön dolgozzuk fel; hangként nem tároljuk és nem küldjük el. Csak a felvett szavak számokká alakított jellemzőit és az utolsó felismerések naplóját tároljuk; ezeket a menü „Jogi információk” pontjában törölheted. A szavak jellemzői a fiókodban is ott vannak, ha a beállításaidat oda mented.",
  "**Műszaki adatok:** IP-cím az alkalmazás, az alaptérképek és a frissítések letöltésekor, szervernaplók legfeljebb 30 napig, az alkalmazás verziója.",
  "**A hozzájárulások naplója:** az elfogadott szövegek verziója, az elfogadás ideje és az esetleges visszavonás, bizonyítékként a szerveren lévő fiókodba írva.",
];

/**
 * A section begins with its heading; what follows is its content. A plain string is one paragraph,
 * while an inner array keeps several statements together, like the four points in section 3. The
 * numbers are typed into the headings, so a section inserted after the fourth means renumbering
 * the rest by hand, "5." becoming "6." and so on. Section 8 points to the menu item „Jogi
 * információk”, which is legal.title further down, so rename both together. It also tells users
 * that changed terms are shown again for acceptance, so rewording a clause is more than a text
 * correction.
 */
const terms: LegalSection[] = [
  [
    "1. Az alkalmazás és üzemeltetője",
    "A QLM Rize dur üzemeltetője a **Veldorka** ({contact}). Az üzemeltető adatai és a teljes feltételek itt olvashatók: {site}.",
    "Az alkalmazás megjeleníti és kiértékeli az etetőhajók szonárfelvételeit, segít a hajó irányításában, és tárolja a helyeidet és beállításaidat.",
  ],
  [
    "2. Hozzáférés és fiók",
    "A fenéktérképet és a hajó irányítását csak az adminisztrátor által jóváhagyott fiók használhatja. A hozzáférés bármikor korlátozható vagy visszavonható.",
    "A bejelentkezésed biztonságáért te felelsz. Legalább 16 évesnek kell lenned; fiatalabbaknak a gyám hozzájárulása szükséges.",
  ],
  [
    "3. Biztonságos használat és a hajó irányítása",
    [
      "**A hajót saját felelősségedre irányítod.** A fizikai távirányító mindig legyen kéznél: elsőbbsége van az alkalmazással szemben.",
      "Ne küldd a hajót emberek, állatok vagy vízi járművek felé, sem tiltott területre. A horgászati, hajózási és helyi szabályok érvényesek.",
      "Az alkalmazás nem navigációs vagy mentőeszköz. A mélységek és térképek mért adatokból számított becslések.",
      "A hatótáv, az akkumulátor, a GPS és a kapcsolat is cserben hagyhat.",
    ],
  ],
  [
    "4. Béta funkciók",
    "A (beta) jelzésű funkciók, például a hangvezérlés, kísérletiek, hibázhatnak vagy rosszul reagálhatnak. A hangvezérlést először teszt módban használd; az éles módot saját felelősségedre kapcsolod be.",
    "A visszaszámlálás és a stop parancs nem helyettesíti sem a figyelmedet, sem a távirányítót.",
  ],
  [
    "5. Eredmények és felelősség",
    "A mélység, a fenék keménysége és típusa, az iszap vastagsága, a halak, akadók, etetőhelyek, valamint az idő- és akkumulátoradatok becslések, nem garanciák. Az eredményekért nincs szavatosság.",
    "Az üzemeltető felelőssége a törvény által megengedett mértékben korlátozott. A fogyasztói jogokat, valamint a szándékosságért és súlyos gondatlanságért való felelősséget ez nem érinti.",
  ],
  [
    "6. A tartalmaid és a használat szabályai",
    "A felvételek, helyek és beállítások a tieid. A fiókodban tárolod őket, és csak azokkal osztod meg, akiket kiválasztasz.",
    "Tilos a hozzáférés megkerülése, a működés zavarása, az alkalmazás másolása és a jogellenes használat.",
  ],
  [
    "7. Szellemi tulajdon és harmadik felek",
    "Az alkalmazás és szövegei az üzemeltető védett tulajdonai. Az alaptérképek az Esritől és az OpenStreetMaptól származnak, azok feltételei szerint; az alkalmazás könyvtárait saját licencük szerint használjuk.",
    "Az alkalmazás független, nem a vele működő eszközök gyártójának terméke.",
  ],
  [
    "8. Változások és megszűnés",
    "A feltételek változhatnak; az új változatot megmutatjuk, és újra el kell fogadnod. A hozzájárulást a menü „Jogi információk” pontjában vonhatod vissza; utána az alkalmazás nem használható. Az üzemeltető korlátozhatja vagy kikapcsolhatja az alkalmazást.",
  ],
  [
    "9. Irányadó jog",
    "A Szlovák Köztársaság joga irányadó. A fogyasztó a nemzeti vitarendezési testülethez fordulhat.",
  ],
];

/**
 * Section 2 passes dataProcessed itself as its content, so the six entries form one inner group,
 * like the points written in place in section 3. Several statements occur twice and have to be
 * changed together: the 30-day limit for server logs is in dataProcessed and section 5, while the
 * note on unencrypted storage and the rules for what reaches the account are in dataProcessed and
 * section 7. The age of 16 is also in section 2 of the terms. The 30 days in section 1 are a
 * different period, the time for answering requests.
 */
const privacy: LegalSection[] = [
  [
    "1. Adatkezelő",
    "Veldorka ({contact}). A személyes adatokkal kapcsolatos kérésekre 30 napon belül válaszolunk. A teljes tájékoztató itt olvasható: {site}.",
  ],
  ["2. Kezelt adatok", dataProcessed],
  [
    "3. Cél és jogalap",
    [
      "Szerződés teljesítése, GDPR 6. cikk (1) b): az alkalmazás, a fiókod és funkciói.",
      "Jogos érdek, f) pont: a szolgáltatás biztonsága.",
      "Hozzájárulás, a) pont: mikrofon és felvételek megosztása. Bármikor visszavonhatod.",
    ],
    "Nincs reklám, nincs profilalkotás, és más cégek sem elemeznek.",
  ],
  [
    "4. Címzettek",
    "Esri és OpenStreetMap (IP-cím és térképrészlet), Open-Meteo (koordináták) és az üzemeltető tárhelye. Az adatokat nem adjuk el és nem tesszük közzé.",
  ],
  [
    "5. Megőrzés",
    "Az eszközön, amíg nem törlöd az adatokat vagy az alkalmazást. A szerveren, amíg nem törlöd őket vagy a fiókodat. A szervernaplók legfeljebb 30 napig.",
  ],
  [
    "6. A jogaid",
    "Hozzáférés, helyesbítés, törlés, korlátozás, hordozhatóság, tiltakozás és a hozzájárulás visszavonása: írj ide: {contact}. Panasszal a szlovák adatvédelmi hatósághoz fordulhatsz.",
  ],
  [
    "7. Biztonság és adatok az eszközön",
    "A felvételeid a szerver lemezén nincsenek titkosítva. A szerver csak neked adja ki őket, és azoknak, akikkel megosztod.",
    "A felvételek, helyek és beállítások az alkalmazás tárhelyén vannak az eszközön. Amíg be vagy jelentkezve, a helyeid, a horgászállásod és a hozzáadott felvételek a fiókodba is bekerülnek, az új mérések pedig maguktól kerülnek oda, ha ezt a „Felvételeim” ablakban ki nem kapcsolod. A beállítások csak akkor kerülnek oda, ha bekapcsolod ezt: „Beállítások a fiókban”.",
    "Az alkalmazásban vagy az Android alkalmazásadatainak törlésével törölheted őket. Az alkalmazás nem 16 éven aluliaknak készült.",
  ],
];

/**
 * Inside legal, terms and privacy are the titles, while the same names inside sections are the
 * documents, taken from the constants above by shorthand. gate has two openings: first for a user
 * who has not accepted yet, changed for one who must accept again. voiceDone reports a complete
 * deletion; voiceHereOnly is for the case where the device is cleared but a copy remains in the
 * account. alsoData and everythingAsk both name the folder Download/QLM-zaloha as untouched, so
 * that path must stay untranslated and match the real folder. deleteToo and keepData are the two
 * answers to alsoData.
 */
export const start: Texts["start"] = {
  signOutLater:
    "Most nem lehet kijelentkezni: a hajó csatlakoztatva van, vagy felvétel készül, és internet nélkül nem tudnál újra bejelentkezni.",
  autopilot: "Robotpilóta",
  testMode: "Teszt mód",
  testLoading: "a teszt-ZIP betöltése…",
  signOut: "Kijelentkezés",
  signOutAsk: "Kijelentkezel? A tabletre mentett felvételek megmaradnak.",
  signOutUnsent:
    "Még nincs minden a fiókodban. A többi ezen az eszközön marad, és feltöltődik, amikor itt újra bejelentkezel.",
  signOutOk: "Kijelentkezés",
  menu: "Menü",
  legal: {
    title: "Jogi információk",
    terms: "Felhasználási feltételek",
    privacy: "Adatvédelem (GDPR)",
    sections: { terms, privacy },
    gate: {
      changed: "A feltételek megváltoztak. Olvasd el és fogadd el őket újra.",
      first:
        "Használat előtt olvasd el és fogadd el a Felhasználási feltételeket és az adatvédelmi tájékoztatót. Hozzájárulás nélkül az alkalmazás nem használható.",
      checks: [
        "Elolvastam a Felhasználási feltételeket, és elfogadom őket.",
        "Elolvastam és tudomásul vettem az adatvédelmi tájékoztatót.",
        "Értem, hogy a hajót saját felelősségemre irányítom, és a fizikai távirányítónak mindig kéznél kell lennie.",
      ],
      accept: "Elfogadom és tovább",
      decline: "Nem fogadom el",
      declined: "Hozzájárulás nélkül az alkalmazás nem használható.",
      again: "Elolvasom újra",
      exit: "Alkalmazás bezárása",
    },
    open: "Feltételek és adatvédelem",
    given: "Hozzájárulás ideje:",
    withdraw: "Hozzájárulás visszavonása",
    withdrawAsk:
      "Visszavonod a hozzájárulást? Az alkalmazás újratöltődik, és új hozzájárulás nélkül nem használható.",
    alsoData:
      "Az eszközön lévő összes adatot is törlöd (felvételek, helyek, beállítások)? A szerveren lévő felvételek és a Download/QLM-zaloha mappa mentései megmaradnak.",
    deleteToo: "Adatok törlése is",
    keepData: "Adatok megtartása",
    voice: "Hangadatok törlése",
    voiceAsk: "Törlöd a felvett hangparancsokat és a felismerési naplót?",
    voiceDone: "A hangadatok törölve.",
    voiceHereOnly:
      "A hangadatok ezen az eszközön törölve. A fiókodban maradt egy másolat: töröld újra, ha lesz interneted.",
    everything: "Minden adat törlése az eszközről",
    everythingAsk:
      "Törlöd az eszközön lévő összes adatot (felvételek, helyek, beállítások), és visszavonod a hozzájárulást? A szerveren lévő felvételek és a Download/QLM-zaloha mappa mentései megmaradnak. Nem vonható vissza.",
    erase: "Törlés",
  },
};
