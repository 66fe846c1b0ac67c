import { errorResponse } from '../json-api/responses';

/** Something to do to the requests that match. With only `delay` or `until`, the normal response follows. */
export interface Fault {
  method?: string;
  /** The part of the decoded path and query to look for: "/v1/job-sites", or /page\[offset\]=15/. */
  path?: string | RegExp;
  /** How many requests the fault affects. If left out, all of them. */
  times?: number;
  /** How many matching requests pass before the fault begins. */
  after?: number;

  /** Milliseconds. */
  delay?: number;
  /** Holds the request until this settles. */
  until?: Promise<unknown>;
  /** Responds with a JSON:API error of this status, and with nothing for 204. */
  status?: number;
  detail?: string;
  /** Seconds for which the client is asked to wait. */
  retryAfter?: number;
  /** Responds with this text, with `status` or 200, in place of a document. */
  body?: string;
  /** Drops the connection: with `true` before the server gets the request, with "response" after it has done the work. */
  drop?: boolean | 'response';
}

/** The error that `fetch` throws if no response arrives. */
export class DroppedConnection extends TypeError {
  constructor() {
    super('Failed to fetch');
  }
}

export class Faults {
  readonly #remainingHits = new Map<Fault, number>();
  readonly #remainingPasses = new Map<Fault, number>();

  /** Returns a function that ends the fault. */
  add(fault: Fault): () => void {
    this.#remainingHits.set(fault, fault.times ?? Infinity);
    this.#remainingPasses.set(fault, fault.after ?? 0);
    return () => this.#remainingHits.delete(fault);
  }

  /** Keeps matching requests waiting until the returned function is called: for looking at a loading state. */
  hold(fault: Omit<Fault, 'until'> = {}): () => void {
    let release = () => {};
    this.add({ ...fault, until: new Promise<void>((resolve) => (release = resolve)) });
    return release;
  }

  clear(): void {
    this.#remainingHits.clear();
  }

  /** Returns the response of the first fault that matches, or "lost" if the server's own response must not arrive. */
  async intercept(method: string, address: string): Promise<Response | 'lost' | undefined> {
    for (const [fault, hits] of this.#remainingHits) {
      if (hits <= 0 || !matches(fault, method, address)) continue;

      const passes = this.#remainingPasses.get(fault) ?? 0;
      this.#remainingPasses.set(fault, passes - 1);
      if (passes > 0) continue;
      this.#remainingHits.set(fault, hits - 1);

      const { delay, until, drop, body, status, retryAfter } = fault;
      const { detail = 'The demo server was told to fail.' } = fault;
      if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
      if (until) await until;

      if (drop === 'response') return 'lost';
      if (drop) throw new DroppedConnection();
      if (body !== undefined) return new Response(body, { status, headers: { 'content-type': 'text/html' } });
      if (status === 204) return new Response(null, { status });
      if (!status) continue;

      const refusal = errorResponse(status, [{ detail }]);
      if (retryAfter) refusal.headers.set('retry-after', String(retryAfter));
      return refusal;
    }
    return undefined;
  }
}

function matches({ method, path = '' }: Fault, requestMethod: string, address: string): boolean {
  if (method && method !== requestMethod) return false;
  return typeof path === 'string' ? address.includes(path) : path.test(address);
}
