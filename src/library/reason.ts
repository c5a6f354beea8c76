/** Why a request failed, in words for the user. */

import { ServiceError } from "../base/http";
import { texts } from "../texts";

/** The session has ended. The user is then shown the way back to the sign-in, and no other message. */
export const isSessionEnd = (error: unknown) => error instanceof ServiceError && error.status === 401;

/** What was asked for isn't in the account any more. */
export const isGone = (error: unknown) => error instanceof ServiceError && error.status === 404;

/** The service's own words, else the number of its answer; anything else than an answer of the service is no connection. */
export const reasonOf = (error: unknown) =>
  error instanceof ServiceError ? error.text || String(error.status) : texts.library.noConnection;
