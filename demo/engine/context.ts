import type { Calendar } from '../database/calendar';
import type { Row, Rows } from '../database/row';

export interface FilterOptionsQuestion {
  readonly type: string;
  /** The filters that choose the rows to look at. */
  readonly scope: Readonly<Record<string, unknown>>;
  readonly filters: readonly string[];
}

/** What every rule is told about the request that it serves. */
export interface Context {
  readonly db: Rows;
  readonly calendar: Calendar;
  readonly url: URL;
  /** Who is acting; during a masquerade, the user acted as. Reading it without a valid token ends the request with 401. */
  readonly user: Row;
  /** Whose token it is. */
  readonly signedInUser: Row;
  readonly loginCode: string;
  /** The request's filters by dashed name, for a filter that depends on another. */
  readonly filters: ReadonlyMap<string, string>;
  /** Which values some filters take among the rows in scope. */
  readonly filterOptions: (question: FilterOptionsQuestion) => readonly unknown[];
  /** Work that the client polls for. It is done before the first request that arrives after the delay. */
  readonly later: (milliseconds: number, work: () => void) => void;
}
