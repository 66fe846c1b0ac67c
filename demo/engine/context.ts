import type { Calendar } from '../database/calendar';
import type { Row, Rows } from '../database/row';

export interface FilterOptionsQuestion {
  readonly type: string;
  /** The filters for the rows to search. */
  readonly scope: Readonly<Record<string, unknown>>;
  readonly filters: readonly string[];
}

/** The request and its user, as each rule reads them. */
export interface Context {
  readonly db: Rows;
  readonly calendar: Calendar;
  readonly url: URL;
  /** The signed-in user, or the one whom they act as during a masquerade. Without a valid token, reading this responds with 401. */
  readonly user: Row;
  /** The user to whom the token belongs, also during a masquerade. */
  readonly signedInUser: Row;
  readonly loginCode: string;
  /** The request's filters by dashed name, for a filter that depends on another. */
  readonly filters: ReadonlyMap<string, string>;
  /** Returns the values that some filters find among the rows in scope. */
  readonly filterOptions: (question: FilterOptionsQuestion) => readonly unknown[];
  /** Delays some work that the client polls for. It is done before the first request that arrives after the delay. */
  readonly later: (milliseconds: number, work: () => void) => void;
}
