/*
 * Answers JSON:API requests within the process. `fetch` logs a request, lets the faults intercept
 * it and passes it to `#respond`, which does the delayed work that is due, finds the route, checks
 * the user, the body and the names, and runs the route in a transaction. Routes queue delayed work
 * in `#jobs`, which is rolled back together with the data. All times come from one injected clock,
 * so tests can decide when work falls due.
 */
import { unescape } from 'node:querystring';
import { Calendar } from '../database/calendar';
import type { Database } from '../database/database';
import type { Row } from '../database/row';
import { accessTokenOf, ownerOfAccessToken } from '../engine/access-token';
import type { Company } from '../engine/company';
import type { Context } from '../engine/context';
import { badRequest, notFound, Refusal } from '../engine/refusal';
import { filterOptionsOf } from '../json-api/filter-options';
import { type IgnoredFilters, NameCheck } from '../json-api/name-check';
import { type PageCap, parseQuery } from '../json-api/query';
import { errorResponse } from '../json-api/responses';
import { DroppedConnection, Faults } from './faults';
import { routesOf } from './routes';

const DEFAULT_LOGIN_CODE = '123456';

const MAX_LOGGED_REQUESTS = 1000;

export interface DemoServerOptions {
  loginCode?: string;
  now?: () => Date;
}

export interface LoggedRequest {
  method: string;
  /** The path with its query, decoded. */
  address: string;
  body: unknown;
  /** Absent until there is a response. */
  status?: number;
}

/** A JSON:API server on its own copy of a company's data. */
export class DemoServer {
  readonly db: Database;
  readonly faults = new Faults();
  /** The latest requests, oldest first. */
  readonly requests: LoggedRequest[] = [];
  /** The number of requests under way. A request that its client has cancelled is over, although it never gets a status. */
  openRequestCount = 0;
  readonly loginCode: string;
  /** Cuts every list at this length, as some servers do regardless of the requested limit. */
  pageCap: PageCap | undefined;
  /** Ignores these filters, as some servers do. */
  ignoredFilters: IgnoredFilters | undefined;
  /** Sends the id of a to-one only if the request includes it. Otherwise it sends only the link. */
  namesOnlyIncluded = false;

  readonly #now: () => Date;
  readonly #rules: Company['rules'];
  readonly #routes: ReturnType<typeof routesOf>;
  readonly #nameCheck: NameCheck | undefined;
  /**
   * Replaced by a new array at each change and never altered in place. `#atomically` depends on
   * this to restore an earlier queue.
   */
  #jobs: { dueAt: number; work: () => void }[] = [];

  constructor(
    company: Company,
    { loginCode = DEFAULT_LOGIN_CODE, now = () => new Date() }: DemoServerOptions = {},
  ) {
    this.db = company.db.copy(new Calendar(now));
    this.loginCode = loginCode;
    this.#now = now;
    this.#rules = company.rules;
    this.#routes = routesOf(company);
    // Without names there is no check, and `ignoredFilters` then has no effect either.
    this.#nameCheck = company.names && new NameCheck(company.db.schema, company.names);
  }

  /** Stands in for the global `fetch`. */
  readonly fetch = async (input: string | URL | Request, init: RequestInit = {}): Promise<Response> => {
    const request = input instanceof Request ? input : new Request(input, init);
    const url = new URL(request.url);
    const body = parseBody(await request.text());

    const logged: LoggedRequest = { method: request.method, address: addressOf(url), body };
    // `push` returns the new length, so the 1001st request removes the oldest.
    if (this.requests.push(logged) > MAX_LOGGED_REQUESTS) this.requests.shift();

    this.openRequestCount++;
    try {
      const faulty = await unlessAborted(this.faults.intercept(logged.method, logged.address), init.signal);
      // `#respond` is synchronous, so two requests never interleave in the database. A "lost"
      // request is carried out here too: its writes remain, although the client sees only a
      // dropped connection.
      const response = faulty instanceof Response ? faulty : this.#respond(request, url, body);
      if (faulty === 'lost') throw new DroppedConnection();
      logged.status = response.status;
      response.headers.set('date', this.#now().toUTCString());
      return response;
    } finally {
      this.openRequestCount--;
    }
  };

  /** The token that signing in would give. */
  accessTokenFor(emailAddress: string): string {
    const [user] = this.db.where('users', { 'email-address': emailAddress });
    if (!user) throw new Error(`The demo company has no user ${emailAddress}`);
    return accessTokenOf(user, this.loginCode);
  }

  /** Does all delayed work at once. */
  finishWork(): void {
    // Includes work that is queued by the work done here.
    this.#runJobs(Infinity);
  }

  #respond(request: Request, url: URL, body: unknown): Response {
    try {
      // Comes first, so that the request sees the results of work that fell due since the last
      // one.
      this.#runJobs(this.#now().getTime());

      const [[match]] = this.#routes.match(request.method, url.pathname);
      if (!match) throw notFound(`Nothing responds to ${request.method} ${url.pathname}.`);

      const [route, encoded] = match;
      // This `unescape` does not throw on a malformed escape such as "%E0%A4%A", as
      // `decodeURIComponent` would.
      const params = Object.fromEntries(
        Object.entries(encoded).map(([key, value]) => [key, unescape(value)]),
      );

      const token = request.headers.get('authorization')?.replace(/^bearer /i, '') ?? '';
      const user = ownerOfAccessToken(this.db, token, this.loginCode);
      if (!route.isPublic(params)) signedIn(user);
      // Reported only now, so an unknown path or a missing sign-in takes precedence over a broken
      // body.
      if (body instanceof SyntaxError) throw badRequest('The body is not JSON.');

      this.#nameCheck?.refuseUnknown(url, body);
      // Changes the URL in place, so it must come after the check of the full query and before the
      // query is parsed.
      if (this.ignoredFilters) this.#nameCheck?.dropFilters(url, this.ignoredFilters);

      const query = {
        ...parseQuery(url.searchParams, this.pageCap),
        namesOnlyIncluded: this.namesOnlyIncluded,
      };
      const context = this.#context(url, query.filters, user);
      return this.#atomically(() => route.respond({ params, query, body, context }));
    } catch (failure) {
      if (failure instanceof Refusal) return errorResponse(failure.status, failure.errors);

      console.error(failure);
      return errorResponse(500, [{ detail: String(failure) }]);
    }
  }

  #context(url: URL, filters: Context['filters'], user: Row | undefined): Context {
    const { db, loginCode } = this;

    return {
      db,
      calendar: db.calendar,
      url,
      filters,
      loginCode,
      // A getter, so that a public route can run without a user. The 401 arises only if the route
      // reads this.
      get signedInUser() {
        return signedIn(user);
      },
      // The user whose view applies: the one named in `_acting-as` if found, otherwise the one who
      // signed in.
      get user() {
        return db.find('users', signedIn(user).text('_acting-as')) ?? signedIn(user);
      },
      filterOptions: (question) => filterOptionsOf(question, this.#rules, this.#context(url, filters, user)),
      // Sets no timer. The work waits for the first request at or after its due time, or for
      // `finishWork`.
      later: (milliseconds, work) => {
        this.#jobs = [...this.#jobs, { dueAt: this.#now().getTime() + milliseconds, work }];
      },
    };
  }

  /**
   * If the work throws, both the data and the queue return to their state before it. The work must
   * be synchronous, since a later rejection would not be caught here.
   */
  #atomically<T>(work: () => T): T {
    const jobs = this.#jobs;
    try {
      return this.db.tables.transaction(work);
    } catch (failure) {
      this.#jobs = jobs;
      throw failure;
    }
  }

  #runJobs(until: number): void {
    for (;;) {
      // Sorted anew in each round, because the work may queue more. Work due at the same time runs
      // in the order it was queued.
      const [next, ...rest] = this.#jobs.toSorted((a, b) => a.dueAt - b.dueAt);
      if (!next || next.dueAt > until) return;

      // Removed before it runs, so that a failure restores the queue without it and it is not
      // tried again.
      this.#jobs = rest;
      this.#atomically(next.work);
    }
  }
}

function signedIn(user: Row | undefined): Row {
  if (!user) throw new Refusal(401, [{ detail: 'You need to sign in.' }]);
  return user;
}

function addressOf({ pathname, search }: URL): string {
  // Plus signs become spaces before decoding, so an encoded plus survives: "a+b%2Bc" reads "a
  // b+c".
  return pathname + unescape(search.replaceAll('+', ' '));
}

function parseBody(text: string): unknown {
  try {
    return text === '' ? undefined : JSON.parse(text);
  } catch (error) {
    // The error is returned as the body, so that the request is still logged and `#respond` can
    // refuse it.
    return error;
  }
}

/**
 * Whichever settles first decides the result. Aborting does not stop the work itself, but its
 * later outcome is ignored.
 */
function unlessAborted<T>(work: Promise<T>, signal: AbortSignal | null | undefined): Promise<T> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(new DOMException('The request was aborted.', 'AbortError'));
    if (signal?.aborted) abort();

    signal?.addEventListener('abort', abort, { once: true });
    work.then(resolve, reject);
  });
}
