import { setTimeout } from 'node:timers/promises';
import { noResponse, ServerError } from '@core/errors/server-error';
import { isServerBusy } from '@data/loading/patiently';
import type { WireDocument } from '@data/server/document';
import { type Query, queryString } from '@data/server/query';
import { asDocument, parseJson, readRetryAfter, refusal } from '@data/server/read-response';

const TIME_LIMIT_MS = 30_000;
const MAX_TRIES = 6;

/** After so many requests in a row without a response, the server counts as down. */
const MAX_LOST_IN_A_ROW = 8;

/** Reads from a server that may be slow, busy or down. It sends only GET. */
export class ServerReader {
  #lostInARow = 0;

  constructor(
    private readonly host: string,
    private readonly token: string,
    private readonly fetch: (url: string, init: RequestInit) => Promise<Response> = globalThis.fetch,
  ) {}

  /** Returns the error if the server refuses the request. While the server is busy, this tries again. */
  async read(path: string, query: Query = {}): Promise<WireDocument | ServerError> {
    for (let attempt = 1; ; attempt++) {
      try {
        return await this.#readOnce(`${this.host}/v1/${path}?${queryString(query)}`);
      } catch (failure) {
        if (!(failure instanceof ServerError)) throw failure;
        if (!isServerBusy(failure) || attempt === MAX_TRIES) return failure;
        await setTimeout(failure.retryAfterMs ?? 500 * attempt);
      }
    }
  }

  async #readOnce(url: string): Promise<WireDocument> {
    const headers = { Accept: 'application/vnd.api+json', Authorization: `Bearer ${this.token}` };
    const { response, text } = await this.#send(url, { headers, signal: AbortSignal.timeout(TIME_LIMIT_MS) });
    const body = parseJson(text);

    if (!response.ok) {
      throw refusal(response.status, body, readRetryAfter(response.headers.get('Retry-After'), new Date()));
    }
    // Many servers send a web page for an address that they do not know.
    if (body === undefined) throw refusal(404, { errors: [{ detail: 'The response is no JSON.' }] });
    return asDocument(body);
  }

  async #send(url: string, init: RequestInit): Promise<{ response: Response; text: string }> {
    try {
      const response = await this.fetch(url, init);
      const text = await response.text();
      this.#lostInARow = 0;
      return { response, text };
    } catch (failure) {
      if (++this.#lostInARow === MAX_LOST_IN_A_ROW) throw new Error('The server has stopped responding.');
      const { cause, message } = failure as Error;
      throw noResponse(cause instanceof Error ? cause.message : message);
    }
  }
}
