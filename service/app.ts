/** The whole service as one Fastify instance: who may call what, and how refusals are told. */

import fastify, { type FastifyInstance, type FastifyRequest } from "fastify";
import { accessActions } from "./access";
import { hasMapAccess, isAccountGone } from "./accounts";
import { compressText } from "./compression";
import { consentActions } from "./consent";
import { isDiskFull } from "./full-disk";
import { report, reportOnce } from "./log";
import { servePages } from "./pages";
import { type Actions, bodyReader, dropRest, Refusal, unknown } from "./requests";
import { scanActions } from "./scans";
import { requireCsrf, sessionOf } from "./sessions";
import type { Settings } from "./settings";
import { sharingActions } from "./sharing";
import { signInOf } from "./sign-in";
import { serveSite } from "./site";
import { STATE_HEADERS, stateActions } from "./state";
import type { Store } from "./store";
import { languageOf, texts } from "./texts";

/** A large scan over a weak signal takes hours. A sender from which nothing arrives is cut off long before. */
const LONGEST_REQUEST = 12 * 60 * 60 * 1000;

export function buildApp(store: Store, settings: Settings): FastifyInstance {
  const { limits } = settings;
  const app = fastify({
    // The proxy adds the visitor's address at the end; the visitor may have forged whatever stands before it.
    trustProxy: settings.behindProxy && ((_, hop) => hop === 0),
    requestTimeout: LONGEST_REQUEST,
    forceCloseConnections: true,
  });
  // Each request reads its own body: a scan is any kind of content and goes straight to the disk.
  app.removeAllContentTypeParsers();
  app.addContentTypeParser("*", (_request, _body, done) => done(null));

  app.addHook("onRequest", async (request, reply) => {
    // The content type isn't used, and an unknown one must not make the server refuse a scan.
    delete request.raw.headers["content-type"];
    reply.header("X-Content-Type-Options", "nosniff");
  });

  app.setErrorHandler((fault: Error & { statusCode?: number }, request, reply) => {
    const error = isAccountGone(fault) ? new Refusal(401, "signedOut") : fault;
    const { errors } = texts[languageOf(request)];
    reply.header("Cache-Control", "no-store").type("application/json; charset=utf-8");
    dropRest(request);
    if (error instanceof Refusal) return reply.code(error.status).send({ error: errors[error.text] });
    if (error.statusCode && error.statusCode < 500) {
      return reply.code(error.statusCode).send({ error: errors.malformed });
    }
    const isFull = isDiskFull(error);
    // A sender that went away in the middle isn't a fault of the service.
    if (!request.raw.destroyed || request.raw.complete)
      report(request.method, withoutPositions(request.url), isFull ? "The disk is full." : error);
    if (isFull) return reply.code(507).send({ error: errors.diskFull });
    return reply.code(500).send({ error: errors.failed });
  });
  app.setNotFoundHandler(() => {
    throw unknown();
  });

  const readBody = bodyReader(limits.body);
  const actions: Actions = {
    ...accessActions(store, readBody),
    ...consentActions(store, readBody),
    ...stateActions(store, bodyReader(limits.state), bodyReader(limits.waitingState)),
    ...scanActions(store, limits, readBody),
    ...sharingActions(store, readBody),
  };

  app.register(async (service) => {
    service.addHook("onRequest", async (request, reply) => {
      reply.header("Cache-Control", "no-store");
      if (request.headers["x-forwarded-for"] && !settings.behindProxy)
        reportOnce("Requests come through a proxy: without BEHIND_PROXY=1 all visitors count as one.");
      const { origin } = request.headers;
      if (!origin || isOwn(origin, request)) return;
      if (settings.shellOrigins.includes(origin)) {
        reply
          .header("Access-Control-Allow-Origin", origin)
          .header("Access-Control-Expose-Headers", STATE_HEADERS)
          .header("Vary", "Origin");
      } else if (request.headers["x-qlm-token"] === undefined) {
        reportOnce(
          `Refused: a page of ${origin} called this service as ${request.host}. ` +
            "If both are this service, its proxy must pass on the header Host.",
        );
        throw new Refusal(403, "outdatedPage");
      }
    });

    service.addHook("onSend", compressText);

    for (const path of ["/api", "/token"]) {
      service.options(path, (_, reply) =>
        reply
          .header("Access-Control-Allow-Methods", "GET, POST")
          .header("Access-Control-Allow-Headers", "Content-Type, X-QLM-Token, X-CSRF-Token")
          .header("Access-Control-Max-Age", 600)
          .code(204)
          .send(),
      );
    }

    service.route({
      method: ["GET", "POST"],
      url: "/api",
      async handler(request, reply) {
        const query = request.query as Record<string, unknown>;
        const name = `${request.method === "HEAD" ? "GET" : request.method} ${query.a}`;
        if (!Object.hasOwn(actions, name)) throw unknown();
        const action = actions[name];
        const session = sessionOf(store, request);
        if (!session) throw new Refusal(401, "signedOut");
        if (request.method === "POST") requireCsrf(session, request);
        const { account } = session;
        if (action.who === "approved" && !hasMapAccess(account)) throw new Refusal(403, "notApproved");
        return action.run({ account, query, request, reply });
      },
    });

    const { signIn, signOut, register } = signInOf(store, readBody);
    service.post("/token", async (request, reply) => {
      const { a } = request.query as Record<string, unknown>;
      if (a === "login") return signIn(request, reply);
      if (a === "logout") return signOut(request, reply);
      throw unknown();
    });
    service.post("/auth", register);
  });

  serveSite(app, store);
  servePages(app, store, settings);
  return app;
}

/** The URL of an upload contains where the angler fishes, which must not get into the log: only the action stays. */
const withoutPositions = (url: string) => /^[^?]*(\?a=\w+)?/.exec(url)?.[0];

/** The browser names the page that a request comes from; behind a proxy the protocol may differ. */
function isOwn(origin: string, request: FastifyRequest): boolean {
  return URL.canParse(origin) && new URL(origin).host === request.host;
}
