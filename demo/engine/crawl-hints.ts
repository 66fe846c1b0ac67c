import type { Row, Rows } from '../database/row';

export interface RouteHint {
  /** Values for this route's parameters, in place of the usual ones. */
  params?: (db: Rows) => Record<string, Row | string | undefined>;
  query?: Record<string, string> | ((db: Rows) => Record<string, string>);
  /** Failed responses that the screen expects. */
  expectedStatuses?: readonly number[];
  /** The beginning of an error report that the screen is meant to make. */
  expectedReport?: string;
  /** Requests that the screen can do without. If they fail, it shows no error. */
  optionalRequests?: RegExp;
  /** Requests for days on the reader's own clock, which depend on the device's time zone. */
  readersRequests?: RegExp;
  isSignedOut?: boolean;
  /** Why the crawl cannot visit it. */
  skip?: string;
}

export interface CrawlHints {
  readonly kind: 'crawl-hints';
  /** The resource type behind a parameter whose name does not tell: `{ branch_id: 'brokers' }`. */
  readonly types?: Record<string, string>;
  /** By route name or its end: "job-sites.show" holds wherever that subtree is mounted, and for the routes below. */
  readonly routes?: Record<string, RouteHint>;
  /** Routes, by name or its end, that ask for lists but have something to show even without data. */
  readonly neverEmpty?: readonly string[];
}

/** Tells the crawl how to open screens whose parameters it cannot guess. */
export function crawlHints(hints: Omit<CrawlHints, 'kind'>): CrawlHints {
  return { kind: 'crawl-hints', ...hints };
}
