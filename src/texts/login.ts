/** The texts of the login page, which serves all languages. */

const en = {
  lead: "Sign in with your Veldorka account (e-mail and password).",
  email: "E-mail",
  password: "Password",
  signIn: "Sign in",
  register: "No account? Register",
  forgot: "Forgot password",
  wrong: "Wrong e-mail or password.",
  offline: "Signing in needs internet – connect and try again.",
  full: "The storage of this device is full, so you can't be signed in. Nothing was lost: make room and try again.",
};

/**
 * Taken from the English table, whose values widen to plain strings, so a translation may hold
 * other words but must have the same nine keys. A new key in `en` stops the other languages from
 * compiling until they have it too.
 */
export type LoginTexts = typeof en;

/**
 * All languages are here at once, unlike the app's `texts`, which hold one table set by
 * `useTexts`. `satisfies` checks each table against `LoginTexts` but keeps the exact keys:
 * `loginTexts.hu` is known, while `loginTexts.fr` doesn't compile. An annotation with the same
 * Record would accept any language as a key. `wrong`, `offline` and `full` stand for three
 * different failures, and `full` promises that nothing was lost, so it fits only where nothing was
 * removed.
 */
export const loginTexts = {
  sk: {
    lead: "Prihlás sa účtom Veldorky (e-mail a heslo).",
    email: "E-mail",
    password: "Heslo",
    signIn: "Prihlásiť",
    register: "Nemáš účet? Zaregistruj sa",
    forgot: "Zabudnuté heslo",
    wrong: "Nesprávny e-mail alebo heslo.",
    offline: "Bez internetu sa prihlásiť nedá – pripoj sa a skús znova.",
    full: "Úložisko tohto zariadenia je plné, preto ťa nemožno prihlásiť. Nič sa nestratilo: uvoľni miesto a skús znova.",
  },
  en,
  cs: {
    lead: "Přihlas se účtem Veldorky (e-mail a heslo).",
    email: "E-mail",
    password: "Heslo",
    signIn: "Přihlásit",
    register: "Nemáš účet? Zaregistruj se",
    forgot: "Zapomenuté heslo",
    wrong: "Nesprávný e-mail nebo heslo.",
    offline: "Bez internetu se přihlásit nelze – připoj se a zkus znovu.",
    full: "Úložiště tohoto zařízení je plné, proto tě nelze přihlásit. Nic se neztratilo: uvolni místo a zkus to znovu.",
  },
  hu: {
    lead: "Jelentkezz be a Veldorka-fiókoddal (e-mail és jelszó).",
    email: "E-mail",
    password: "Jelszó",
    signIn: "Bejelentkezés",
    register: "Nincs fiókod? Regisztrálj",
    forgot: "Elfelejtett jelszó",
    wrong: "Hibás e-mail vagy jelszó.",
    offline: "A bejelentkezéshez internet kell – csatlakozz és próbáld újra.",
    full: "Az eszköz tárhelye megtelt, ezért nem lehet bejelentkezni. Semmi sem veszett el: szabadíts fel helyet, és próbáld újra.",
  },
  de: {
    lead: "Melde dich mit deinem Veldorka-Konto an (E-Mail und Passwort).",
    email: "E-Mail",
    password: "Passwort",
    signIn: "Anmelden",
    register: "Kein Konto? Registrieren",
    forgot: "Passwort vergessen",
    wrong: "Falsche E-Mail oder falsches Passwort.",
    offline: "Zum Anmelden ist Internet nötig – verbinde dich und versuche es erneut.",
    full: "Der Speicher dieses Geräts ist voll, deshalb kannst du nicht angemeldet werden. Nichts ging verloren: Schaffe Platz und versuche es erneut.",
  },
} satisfies Record<string, LoginTexts>;
