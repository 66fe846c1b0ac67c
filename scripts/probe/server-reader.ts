import { setTimeout } from 'node:timers/promises';
import { noResponse, ServerError } from '@core/errors/server-error';
import { isServerBusy } from '@data/loading/patiently';
import type { WireDocument } from '@data/server/document';
import { type Query, queryString } from '@data/server/query';
import { asDocument, parseJson, readRetryAfter, errorOfResponse } from '@data/server/read-response';

const TIME_LIMIT_MS = 30_000;
const MAX_TRIES = 6;

/** Reads from a server that may be slow or busy. It sends only GET. */
export class ServerReader {
  constructor(
    private readonly host: string,
    private readonly token: string,
    private readonly fetch: (url: string, init: RequestInit) => Promise<Response> = globalThis.fetch,
  ) {}

  /** Returns the error if the request fails. While the server is busy, this tries again. */
  async read(path: string, query: Query = {}): Promise<WireDocument | ServerError> {
    for (let attempt = 1; ; attempt++) {
      const result = await this.#readOnce(`${this.host}/v1/${path}?${queryString(query)}`);
      if (!(result instanceof ServerError) || !isServerBusy(result) || attempt === MAX_TRIES) return result;
      await setTimeout(result.retryAfterMs ?? 500 * attempt);
    }
  }

  async #readOnce(url: string): Promise<WireDocument | ServerError> {
    const headers = { Accept: 'application/vnd.api+json', Authorization: `Bearer ${this.token}` };

    try {
      const response = await this.fetch(url, { headers, signal: AbortSignal.timeout(TIME_LIMIT_MS) });
      const body = parseJson(await response.text());
      const retryAfterMs = readRetryAfter(response.headers.get('Retry-After'), new Date());
      if (!response.ok) return errorOfResponse(response.status, body, retryAfterMs);
      // Many servers send a web page for an address that they do not know.
      return body === undefined
        ? errorOfResponse(404, { errors: [{ detail: 'The response is no JSON.' }] })
        : asDocument(body);
    } catch (failure) {
      if (failure instanceof ServerError) return failure;
      const { cause, message } = failure as Error;
      return noResponse(cause instanceof Error ? cause.message : message);
    }
  }
}
