import { humanize } from '../text/casing';
import { withoutConflictData } from './conflict-in-error';

const LEADING_KEY = /^([a-z][\w-]*) - /;

/** Replaces the server's names by the words that people in hauling use. */
const WORDS = new Map([
  ['broker', 'Branch'],
  ['job-production-plan', 'Plan'],
  ['material-transaction', 'Ticket'],
  ['seller-operations-contact', 'Driver'],
  ['seller-operations-contact-draft', 'Driver'],
]);

/**
 * Makes an error of the server readable: "job-name - is too long" becomes "Job name: is too long". The key "base" means the whole
 * record. The rest stays unchanged, because it can contain names, numbers and dashes.
 */
export function errorSentence(detail: string): string {
  return withoutConflictData(detail).replace(LEADING_KEY, (_, key: string) =>
    key === 'base' ? '' : `${WORDS.get(key) ?? humanize(key)}: `,
  );
}
