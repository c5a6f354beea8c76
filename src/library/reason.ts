/** Why a request came to nothing, in words for the user. */

import { ServiceError } from "../base/http";
import { texts } from "../texts";

/** The service's own words, else the number of its answer; anything else than an answer of the service is no connection. */
export const reasonOf = (error: unknown) =>
  error instanceof ServiceError ? error.text || String(error.status) : texts.scan.noConnection;
