import { isOutage, noResponse, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, race, sleep } from '@core/tasks/waits';
import { isJsonObject } from '@lib/values/objects';
import { AccessToken } from '@platform/access-token/access-token';
import { Clock } from '@platform/clock/clock';
import { Configuration } from '@platform/configuration/configuration';
import { Page } from '@platform/page/page';
import type { WireDocument } from './document';
import { type Query, queryString } from './query';
import { asDocument, errorOfResponse, parseJson, readRetryAfter, unreadableResponse } from './read-response';
import { describeRequest, type RequestData, RequestTracker } from './request-tracker';
import { ServerFetch } from './server-fetch';
import { withTimeLimit } from './time-limit';

const JSON_API = 'application/vnd.api+json';

/** When a page closes, browsers finish only requests with bodies of up to 64 kB in total. */
const KEEPALIVE_LENGTH = 8000;

/** Further reads wait. Saves and urgent reads never wait. */
const MOST_READS_AT_ONCE = 8;

/** After this time the next read may start, because a few slow reports must not block the next page. */
const LONGEST_TURN_MS = 10_000;

export interface ServerRequest {
  method?: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  /** The path after the host, as `resourcePath` returns it. It may contain parameters. */
  path: string;
  query?: Query;
  body?: unknown;
  signal?: AbortSignal;
  /** The request fails as an outage after this time. One minute by default. */
  timeLimitMs?: number;
  /** Sent instead of the signed-in user's token. */
  token?: string;
  /** Whether a save needs this read. It is then sent at once, and does not wait for other reads. */
  isUrgent?: boolean;
  /** Called when the request is really sent. That may be later, because other reads go first. */
  onSend?: () => void;
}

interface Exchange {
  status: number;
  bytes: ArrayBuffer;
  retryAfter: string | null;
}

/** `resourcePath('job-sites', '7')` returns "/v1/job-sites/7". */
export function resourcePath(...segments: string[]): string {
  // Browsers read ".." as "one level up", even if it is encoded.
  if (segments.some((segment) => /^\.{0,2}$/.test(segment))) {
    throw new ServerError([{ status: '404', detail: 'The record could not be found.' }]);
  }
  return `/v1/${segments.map(encodeURIComponent).join('/')}`;
}

/** Sends every request to the server. A failure is always a `ServerError`. The access token is sent to no other host. */
export class Server extends Service {
  readonly #sizes = new WeakMap<object, number>();
  #serverAheadMs = 0;

  private readonly readQueue = task(
    this,
    { policy: 'enqueue', maxConcurrency: MOST_READS_AT_ONCE },
    function* (read: () => Promise<unknown>): Flow {
      yield* race([fromPromise(read), sleep(LONGEST_TURN_MS)]);
    },
  );

  /** Whether reads are running or waiting. */
  get isReading(): boolean {
    return this.readQueue.isRunning;
  }

  /** The present time by the server's clock, as its responses tell it. The device's clock may be wrong by hours. */
  now(): Date {
    return new Date(this.use(Clock).now().getTime() + this.#serverAheadMs);
  }

  get headers(): Record<string, string> {
    const token = this.use(AccessToken).value;
    return { Accept: JSON_API, 'Content-Type': JSON_API, ...(token && { Authorization: `Bearer ${token}` }) };
  }

  urlFor(path: string, query: Query = {}): string {
    const host = this.use(Configuration).host.replace(/\/$/, '');
    const parameters = queryString(query);
    const address = `${host}/${path.replace(/^[/\\]+/, '')}`;

    return parameters ? `${address}${path.includes('?') ? '&' : '?'}${parameters}` : address;
  }

  /** Returns the JSON body, or `undefined` if the body is empty. */
  async send(request: ServerRequest): Promise<unknown> {
    try {
      return await this.#send(request);
    } catch (failure) {
      if (isOutage(failure)) this.use(RequestTracker).outages.emit(failure as ServerError);
      throw failure;
    }
  }

  async #send({ method = 'GET', path, query, body, signal, ...options }: ServerRequest): Promise<unknown> {
    const headers = { ...this.headers, ...(options.token && { Authorization: `Bearer ${options.token}` }) };
    const init: RequestInit = { method, headers, body: JSON.stringify(body) };
    if (this.#mustOutlivePage(init)) init.keepalive = true;

    const url = this.urlFor(path, query);
    const request = (limited: AbortSignal) => {
      options.onSend?.();
      return this.#exchange(url, { ...init, signal: limited });
    };
    const exchange = () => withTimeLimit(this, request, signal, options.timeLimitMs);
    const mayWait = method === 'GET' && !options.isUrgent;
    const { status, bytes, retryAfter } = await (mayWait
      ? this.#inTurn(exchange, describeRequest(url, method))
      : exchange());
    const text = new TextDecoder().decode(bytes);
    const json = parseJson(text);
    if (isJsonObject(json)) this.#sizes.set(json, bytes.byteLength);
    this.use(RequestTracker).triggerResponseCounter(status);

    if (status < 200 || status > 299) {
      throw errorOfResponse(status, json, readRetryAfter(retryAfter, this.now()));
    }
    if (json === undefined && text.trim()) throw unreadableResponse();
    return json;
  }

  /** Like `send`, for a request whose response must be a JSON:API document. */
  async document(request: ServerRequest): Promise<WireDocument> {
    return asDocument(await this.send(request));
  }

  /** How many bytes a response had. */
  sizeOf(document: WireDocument): number {
    return this.#sizes.get(document) ?? 0;
  }

  #inTurn<T>(read: () => Promise<T>, request: RequestData): Promise<T> {
    const tracker = this.use(RequestTracker);
    tracker.add(request);

    return new Promise((resolve) => {
      this.readQueue.start(() => {
        tracker.remove(request);
        const reading = read();
        resolve(reading);
        // Ignore the failure here. The caller handles it.
        return reading.catch(() => undefined);
      });
    });
  }

  /**
   * Whether the request must go on when the page closes. Otherwise the browser would cancel a save that is sent at that moment.
   */
  #mustOutlivePage({ body }: RequestInit): boolean {
    return typeof body === 'string' && body.length <= KEEPALIVE_LENGTH && this.use(Page).isHidden;
  }

  async #exchange(url: string, init: RequestInit): Promise<Exchange> {
    try {
      const response = await this.use(ServerFetch).fetch(url, init);
      const retryAfter = response.headers.get('Retry-After');
      const sentAt = Date.parse(response.headers.get('Date') ?? '');
      if (sentAt) this.#serverAheadMs = sentAt - this.use(Clock).now().getTime();
      return { status: response.status, bytes: await response.arrayBuffer(), retryAfter };
    } catch {
      throw noResponse('The server could not be reached. Check your connection and try again.');
    }
  }
}
