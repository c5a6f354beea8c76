/** The small pages around the app: the entry with sign-out, making an account, and the app for the tablet. */

import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { hasMapAccess, SHORTEST_PASSWORD } from "./accounts";
import { inMarkup } from "./pages";
import { csrfOf, sessionOf } from "./sessions";
import style from "./site.css?inline";
import type { Store } from "./store";
import { LANGUAGES, type Language, languageOf, type Texts, texts } from "./texts";

/** Deletes the last sign-in, or the login page would go on with that account instead of showing its form. */
const FORGET_SIGN_IN = `for (const key of ["qlm-token", "qlm-user"]) localStorage.removeItem(key);`;
/** The login page goes on in the language of the page that leads there. */
const TO_SIGN_IN = `${FORGET_SIGN_IN} localStorage.setItem("qlm-lang", document.documentElement.lang);`;

/** Spots and scans of this browser that the app hasn't sent yet. */
const HAS_UNSENT = `["qlm-pd", "qlm-swim-pd", "qlm-upq"].some((key) => !["[]", null].includes(localStorage.getItem(key)))`;

/** The look and the language that were chosen in the app; an address with a language of its own keeps it. */
const AS_CHOSEN = `try {
  if (localStorage.getItem("qlm-theme") === "light") document.documentElement.dataset.theme = "light";
  const language = localStorage.getItem("qlm-lang");
  const address = new URL(location.href);
  if (language && language !== document.documentElement.lang && !address.searchParams.has("lang")) {
    address.searchParams.set("lang", language);
    location.replace(address);
  }
} catch {}`;

export function serveSite(app: FastifyInstance, store: Store): void {
  app.get("/app", (request, reply) => {
    const session = sessionOf(store, request);
    const language = languageOf(request);
    const t = texts[language];
    if (!session) {
      return sendPage(request, reply, "QLM Rize dur", `<p>${t.welcome}</p>${entryLinks(t, language)}`);
    }
    const { account } = session;
    const csrf = inMarkup(csrfOf(session));
    return sendPage(
      request,
      reply,
      "QLM Rize dur",
      `<p>${t.signedIn} <b>${escaped(account.name)}</b></p>
       <p>${hasMapAccess(account) ? t.approved : t.errors.notApproved}</p>
       <a class="main" href="${language}.html">${t.openMap}</a>
       <p id="unsent" hidden>${t.unsent}</p>
       <button id="out">${t.signOut}</button>
       <p id="message" role="alert"></p>`,
      `document.getElementById("unsent").hidden = !${HAS_UNSENT};
       document.getElementById("out").onclick = async () => {
         try {
           await fetch("token?a=logout", { method: "POST", headers: { "X-CSRF-Token": ${csrf} } });
           ${FORGET_SIGN_IN}
           location.reload();
         } catch {
           document.getElementById("message").textContent = ${inMarkup(t.offline)};
         }
       };`,
    );
  });

  app.get("/auth", (request, reply) => {
    const language = languageOf(request);
    const t = texts[language];
    if ((request.query as Record<string, unknown>).mode !== "register") {
      return sendPage(
        request,
        reply,
        t.signIn,
        `<p>${t.forgotten}</p>
         <a class="main" id="in" href="index.html">${t.signIn}</a>
         <a href="auth?mode=register&amp;lang=${language}">${t.register}</a>`,
        `document.getElementById("in").onclick = () => { ${TO_SIGN_IN} };`,
      );
    }
    return sendPage(
      request,
      reply,
      t.register,
      `<p id="lead">${t.registerLead}</p>
       <form>
         <label>${t.name}<input name="name" autocomplete="name" maxlength="100" required></label>
         <label>${t.email}<input name="email" type="email" autocomplete="username" maxlength="200" required></label>
         <label>${t.password}<input name="password" type="password" autocomplete="new-password"
           minlength="${SHORTEST_PASSWORD}" maxlength="200" required></label>
         <p id="message" role="alert"></p>
         <button class="main">${t.register}</button>
       </form>
       <a id="in" href="index.html">${t.signIn}</a>`,
      `const form = document.querySelector("form");
       const message = document.getElementById("message");
       const link = document.getElementById("in");
       link.onclick = () => { ${TO_SIGN_IN} };
       form.onsubmit = async (event) => {
         event.preventDefault();
         const button = form.querySelector("button");
         button.disabled = true;
         message.textContent = "";
         try {
           const answer = await fetch(location.href, {
             method: "POST",
             headers: { "Content-Type": "application/json" },
             body: JSON.stringify(Object.fromEntries(new FormData(form))),
           });
           if (answer.ok) {
             document.getElementById("lead").textContent = ${inMarkup(t.registered)};
             form.remove();
             link.className = "main";
             link.focus();
           } else message.textContent = (await answer.json()).error;
         } catch {
           message.textContent = ${inMarkup(t.offline)};
         }
         button.disabled = false;
       };`,
    );
  });

  app.get("/appka", (request, reply) => {
    const language = languageOf(request);
    const t = texts[language];
    const link = `<a class="main" href="${language}.html">${t.openMap}</a>`;
    return sendPage(request, reply, t.tabletApp, `<p>${t.noPackage}</p>${link}`);
  });
}

const entryLinks = (t: Texts, language: Language) => `
  <a class="main" href="${language}.html">${t.openMap}</a>
  <a href="auth?lang=${language}">${t.signIn}</a>
  <a href="auth?mode=register&amp;lang=${language}">${t.register}</a>`;

function sendPage(
  request: FastifyRequest,
  reply: FastifyReply,
  title: string,
  content: string,
  script = "",
): FastifyReply {
  const language = languageOf(request);
  return reply
    .type("text/html; charset=utf-8")
    .header("Cache-Control", "no-store")
    .send(`<!doctype html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<link rel="icon" href="icon.svg" type="image/svg+xml">
<title>${title} · QLM Rize dur</title>
<style>${style}</style>
<script>${AS_CHOSEN}</script>
</head>
<body>
<main>
<h1>${title}</h1>
${content}
<nav>${LANGUAGES.map((code) => languageLink(request, code, code === language)).join("")}</nav>
</main>
<script>${script}</script>
</body>
</html>`);
}

function languageLink(request: FastifyRequest, code: Language, current: boolean): string {
  const register = (request.query as Record<string, unknown>).mode === "register";
  const address = `?${register ? "mode=register&amp;" : ""}lang=${code}`;
  return `<a href="${address}"${current ? ` aria-current="true"` : ""}>${code.toUpperCase()}</a>`;
}

const escaped = (text: string) =>
  text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;").replaceAll('"', "&quot;");
