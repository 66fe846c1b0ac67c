import { belongsTo, string, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

/** What the server writes as the comment of its own steps. */
const ROUTINE_TEXTS = [
  'auto-submission scheduled',
  'Submitted automatically as scheduled',
  'Approved implicitly by',
  'Approved automatically',
  'Automatically accepted',
];

/** An entry of a record's status history. Only the server writes them. */
export class StatusChange extends record(
  'status-change',
  { status: string, comment: string, changedAt: dateTime, changedBy: belongsTo('user') },
  { abstract: true },
) {
  /** Somebody had something to say about it. */
  get isNotable(): boolean {
    const { comment } = this;
    return isPresent(comment) && !ROUTINE_TEXTS.some((text) => comment.includes(text));
  }
}
