/** What the base model learns from: the words of its list, and others that make it tell sounds apart in five languages. */

export const LANGUAGES = ["en-us", "en-gb", "en-gb-scotland", "en-us-nyc", "sk", "cs", "de", "hu"];

const words = (text: string) => text.split(" ");

/** The first eighteen of `en` are the model's own list. */
export const WORDS: Record<string, string[]> = {
  en: words(
    "down eight five four go left nine no one right seven six stop three two up yes zero " +
      "start turn light boat home water fish release hook anchor wait sonar silent open",
  ),
  sk: words(
    "voda ryba loď breh vietor kapor hĺbka udica návnada krmivo vpred doľava rýchlo pomaly áno nie hore dole " +
      "štart koniec jazero mapa noc deň slnko jeden dva tri štyri päť šesť sedem osem desať čln kameň piesok motor",
  ),
  cs: words(
    "řeka člun břeh vítr hloubka prut nástraha krmení dopředu doprava rychle ano ne nahoru dolů konec rybník " +
      "slunce čtyři pět šest sedm osm devět kámen písek světlo zhasni pusť jeď zpátky kotva",
  ),
  de: words(
    "wasser fisch boot ufer wind karpfen tiefe rute köder futter vorwärts links rechts schnell langsam ja nein oben " +
      "unten anfang ende see karte nacht tag sonne eins zwei drei vier fünf sechs sieben acht stein licht zurück halt",
  ),
  hu: words(
    "víz hal csónak part szél ponty mélység bot csali etetés előre balra jobbra gyorsan lassan igen nem fel le " +
      "kezdet vége tó térkép éjszaka nap egy kettő három négy öt hat hét nyolc kő fény vissza állj indulj",
  ),
};

/** Voices of espeak-ng; the others are kept for measuring how well the model hears voices that it doesn't know. */
export const VARIANTS = words(
  "adam Alicia Andrea antonio aunty belinda benjamin boris caleb david Denis Diogo ed edward edward2 Gene Gene2 " +
    "Gustave Henrique Hugo iven iven2 iven3 iven4 Jacky john kaukovalta Lee Marcelo Marco Mario max Michael michel " +
    "miguel Nguyen pablo paul pedro quincy rob robert steph steph2 steph3 " +
    "Storm travis victor zac anika norbert sandro shelby klatt klatt2 klatt3 klatt4 klatt5 m1 m2 m4 m5 m6 m8 f1 f3 " +
    "croak grandma grandpa whisper whisperf",
);
