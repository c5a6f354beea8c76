/*
 * Builds the Czech wording around signing in and out, the menu and the legal screens. The long
 * legal texts are assembled first as separate constants: the list of processed data goes into the
 * privacy notice, and the notice and the terms then go into the exported object under
 * legal.sections. That order is needed, because the objects are built while the module loads and a
 * const that is read above its declaration throws. Only start is exported, so the sections are
 * reached through it.
 */
import type { LegalSection, Texts } from "..";

/**
 * In each entry the first string is the heading and the rest is the body, in reading order. A
 * plain string is one paragraph; a nested array is a group of points, as in section 3 with its
 * four. The marks {contact} and {site} stand in ordinary quotes, so JavaScript does not fill them
 * in: they leave this module as they are, like the ** pairs around stressed words, and must keep
 * their exact spelling. The section numbers are part of the headings, so inserting a section means
 * renumbering those after it. Section 8 quotes the menu item whose name is legal.title below.
 */
const terms: LegalSection[] = [
  [
    "1. Aplikace a její provozovatel",
    "QLM Rize dur provozuje **Veldorka** ({contact}). Údaje provozovatele a úplné podmínky jsou na {site}.",
    "Aplikace zobrazuje a vyhodnocuje skeny sonaru zavážecích loděk, pomáhá loďku ovládat a ukládá tvoje místa a nastavení.",
  ],
  [
    "2. Přístup a účet",
    "Mapu dna a ovládání loďky smějí používat jen účty schválené správcem. Ten může přístup kdykoli omezit nebo odebrat.",
    "Za bezpečnost svého přihlášení odpovídáš ty. Musí ti být aspoň 16 let; mladší potřebují souhlas zákonného zástupce.",
  ],
  [
    "3. Bezpečné používání a ovládání loďky",
    [
      "**Loďku ovládáš na vlastní odpovědnost.** Fyzický ovladač měj vždy po ruce: má přednost před aplikací.",
      "Neposílej loďku k lidem, zvířatům ani plavidlům, ani do zakázaných oblastí. Platí rybářské, plavební a místní předpisy.",
      "Aplikace není navigační ani záchranné zařízení. Hloubky a mapy jsou odhady z naměřených dat.",
      "Dosah, baterie, GPS i spojení mohou selhat.",
    ],
  ],
  [
    "4. Funkce v testu (beta)",
    "Funkce označené (beta), například ovládání hlasem, jsou pokusné a mohou selhat nebo reagovat špatně. Hlas nejdřív používej ve zkušebním režimu; ostrý režim zapínáš na vlastní riziko.",
    "Odpočet ani příkaz k zastavení nenahrazují tvou pozornost ani ovladač.",
  ],
  [
    "5. Výsledky a odpovědnost",
    "Hloubky, tvrdost a typ dna, tloušťka bahna, ryby, překážky, krmná místa a údaje o čase a baterii jsou odhady, ne záruky. Aplikace je bez záruky výsledků.",
    "Odpovědnost provozovatele je omezena v rozsahu, který dovoluje zákon. Práva spotřebitele a odpovědnost za úmysl a hrubou nedbalost tím nejsou dotčeny.",
  ],
  [
    "6. Tvůj obsah a pravidla používání",
    "Skeny, místa a nastavení jsou tvoje. Ukládáš je do svého účtu a sdílíš jen s těmi, které si vybereš.",
    "Zakázáno je obcházet přístup, rušit provoz, kopírovat aplikaci a používat ji protiprávně.",
  ],
  [
    "7. Duševní vlastnictví a třetí strany",
    "Aplikace a její texty jsou chráněným vlastnictvím provozovatele. Podkladové mapy jsou od Esri a OpenStreetMap podle jejich podmínek; knihovny v aplikaci se používají podle svých licencí.",
    "Aplikace je nezávislá a není výrobkem výrobce zařízení, se kterými pracuje.",
  ],
  [
    "8. Změny a ukončení",
    "Podmínky se mohou změnit; změněnou verzi ti ukážeme a je třeba ji znovu přijmout. Souhlas můžeš odvolat v menu v položce „Právní informace“; aplikaci pak nelze používat. Provozovatel může aplikaci omezit nebo vypnout.",
  ],
  [
    "9. Rozhodné právo",
    "Platí právo Slovenské republiky. Spotřebitel se může obrátit na národní orgán mimosoudního řešení sporů.",
  ],
];

/** What the app stores and sends. */
const dataProcessed = [
  "**Účet a jeho schválení:** identifikátor, jméno a e-mail tvého účtu u provozovatele a stav schválení.",
  "**Skeny, místa, stanoviště a nastavení:** hloubky, sonar, GPS stopa a čas jízdy, tvoje body. Jsou v zařízení. Dokud jsi přihlášený, místa, stanoviště a přidané skeny se ukládají i do účtu na serveru a nová měření se tam ukládají sama, pokud to nevypneš; nastavení jen tehdy, když si to zapneš. Na disku serveru nejsou šifrované.",
  "**Poloha:** používá se v zařízení pro mapu, vzdálenosti a otevření správného místa. Odesílá se jen pro předpověď počasí (Open-Meteo), jako oblast mapy při stahování podkladu (Esri, OpenStreetMap) a v místech a skenech uložených do účtu.",
  "**Hlas:** zpracovává se jen v zařízení a jako zvuk se neukládá ani neposílá. Ukládají se jen číselné znaky nahraných slov a záznam posledních rozpoznání; smažeš je v menu v právních informacích. Znaky slov jsou i v účtu, pokud si do něj ukládáš nastavení.",
  "**Technické údaje:** IP adresa při stahování aplikace, podkladových map a aktualizací, záznamy serveru nejvýše 30 dnů, verze aplikace.",
  "**Záznamy o souhlasu:** čas a verze přijatých textů a případné odvolání, zapsané do účtu na serveru jako důkaz.",
];

/**
 * Section 2 takes the whole list of data as one nested array, so it counts as a single group of
 * six points; spreading it would turn each point into a paragraph of its own. Several facts are
 * stated twice and have to change together: server records are kept at most 30 days (the list and
 * section 5), the age of 16 (section 7 and section 2 of the terms), and new measurements going to
 * the account by themselves (the list and section 7). The 30 days in section 1 are another period,
 * the time for answering requests.
 */
const privacy: LegalSection[] = [
  [
    "1. Správce údajů",
    "Veldorka ({contact}). Na žádosti o osobních údajích odpovídáme do 30 dnů. Úplné oznámení je na {site}.",
  ],
  ["2. Zpracovávané údaje", dataProcessed],
  [
    "3. Účel a právní základ",
    [
      "Plnění smlouvy, článek 6 odst. 1 písm. b) GDPR: aplikace, účet a jeho funkce.",
      "Oprávněný zájem, písm. f): bezpečnost služby.",
      "Souhlas, písm. a): mikrofon a sdílení skenů. Můžeš ho kdykoli odvolat.",
    ],
    "Žádná reklama, žádné profilování, žádná analytika jiných firem.",
  ],
  [
    "4. Příjemci",
    "Esri a OpenStreetMap (IP adresa a oblast mapy), Open-Meteo (souřadnice) a hosting provozovatele. Údaje neprodáváme ani nezveřejňujeme.",
  ],
  [
    "5. Doba uchovávání",
    "V zařízení, dokud údaje nesmažeš nebo aplikaci neodinstaluješ. Na serveru, dokud je nesmažeš nebo nezrušíš účet. Záznamy serveru nejvýše 30 dnů.",
  ],
  [
    "6. Tvoje práva",
    "Přístup, oprava, výmaz, omezení, přenositelnost, námitka a odvolání souhlasu: napiš na {contact}. Stížnost můžeš podat slovenskému úřadu pro ochranu osobních údajů.",
  ],
  [
    "7. Bezpečnost a údaje v zařízení",
    "Tvoje skeny nejsou na disku serveru šifrované. Server je dá jen tobě a těm, se kterými je sdílíš.",
    "Skeny, místa a nastavení jsou v úložišti aplikace v zařízení. Dokud jsi přihlášený, tvoje místa, stanoviště a přidané skeny se ukládají i do účtu a nová měření se tam ukládají sama, pokud to v „Moje skeny“ nevypneš. Nastavení se tam ukládá, jen když zapneš „Nastavení v účtu“.",
    "Smažeš je v aplikaci nebo vymazáním dat aplikace v Androidu. Aplikace není určena osobám mladším 16 let.",
  ],
];

/**
 * Several texts are alternatives for one moment. The gate opens with first for a new user and with
 * changed after the terms were altered; voiceDone reports a full deletion, voiceHereOnly one where
 * a copy stayed in the account. Withdrawing consent takes two questions, withdrawAsk and then
 * alsoData with its own pair of answers, while everythingAsk covers deletion and withdrawal in
 * one. These questions tell the user what is lost and what stays, so they must change whenever the
 * deletion does. The backup folder is named in both alsoData and everythingAsk.
 */
export const start: Texts["start"] = {
  signOutLater:
    "Teď se odhlásit nejde: loďka je připojená nebo běží měření a bez internetu by ses už nepřihlásil.",
  autopilot: "Autopilot",
  testMode: "Testovací režim",
  testLoading: "načítám testovací ZIP…",
  signOut: "Odhlásit se",
  signOutAsk: "Odhlásit se z QLM Rize dur? Skeny uložené v tabletu zůstanou.",
  signOutUnsent:
    "Ve tvém účtu ještě není všechno. Zbytek zůstane v tomto zařízení a odešle se, až se tu znovu přihlásíš.",
  signOutOk: "Odhlásit",
  menu: "Menu",
  legal: {
    title: "Právní informace",
    terms: "Podmínky používání",
    privacy: "Ochrana soukromí (GDPR)",
    sections: { terms, privacy },
    gate: {
      changed: "Podmínky se změnily. Přečti si je a znovu s nimi souhlas.",
      first:
        "Před používáním aplikace si přečti Podmínky používání a Ochranu soukromí a souhlas s nimi. Bez souhlasu nelze aplikaci používat.",
      checks: [
        "Podmínky používání jsem si přečetl a souhlasím s nimi.",
        "Ochranu soukromí jsem si přečetl a beru ji na vědomí.",
        "Rozumím, že loďku ovládám na vlastní odpovědnost a fyzický ovladač musím mít vždy po ruce.",
      ],
      accept: "Souhlasím a pokračovat",
      decline: "Nesouhlasím",
      declined: "Bez souhlasu nelze aplikaci používat.",
      again: "Přečíst znovu",
      exit: "Zavřít aplikaci",
    },
    open: "Podmínky a soukromí",
    given: "Souhlas udělen:",
    withdraw: "Odvolat souhlas",
    withdrawAsk: "Odvolat souhlas? Aplikace se načte znovu a bez nového souhlasu ji nelze používat.",
    alsoData:
      "Smazat i všechna data v tomto zařízení (skeny, místa, nastavení)? Skeny na serveru a zálohy ve složce Download/QLM-zaloha zůstanou.",
    deleteToo: "Smazat i data",
    keepData: "Data ponechat",
    voice: "Smazat hlasová data",
    voiceAsk: "Smazat nahraná hlasová slova a záznam rozpoznávání?",
    voiceDone: "Hlasová data jsou smazána.",
    voiceHereOnly:
      "Hlasová data jsou v tomto zařízení smazána. V účtu zůstala kopie: smaž je znovu, až budeš mít internet.",
    everything: "Smazat všechna data v zařízení",
    everythingAsk:
      "Smazat všechna data v tomto zařízení (skeny, místa, nastavení) a odvolat souhlas? Skeny na serveru a zálohy ve složce Download/QLM-zaloha zůstanou. Nelze to vrátit.",
    erase: "Smazat vše",
  },
};
