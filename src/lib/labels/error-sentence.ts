import { humanize } from '../text/casing';
import { withoutConflictData } from './conflict-in-error';

const LEADING_KEY = /^([a-z][\w-]*) - /;

/** The words of the trade for names of the server. */
const WORDS = new Map([
  ['broker', 'Branch'],
  ['job-production-plan', 'Plan'],
  ['material-transaction', 'Ticket'],
  ['seller-operations-contact', 'Driver'],
  ['seller-operations-contact-draft', 'Driver'],
]);

/**
 * The server's words as people read them: "job-name - is too long" gives "Job name: is too long". The key "base" stands
 * for the whole record. The rest stays as written, since it may hold names, numbers and further dashes.
 */
export function errorSentence(detail: string): string {
  return withoutConflictData(detail).replace(LEADING_KEY, (_, key: string) =>
    key === 'base' ? '' : `${WORDS.get(key) ?? humanize(key)}: `,
  );
}
