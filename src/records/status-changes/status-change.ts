import { belongsTo, string, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

const AUTOMATIC_COMMENTS = [
  'auto-submission scheduled',
  'Submitted automatically as scheduled',
  'Approved implicitly by',
  'Approved automatically',
  'Automatically accepted',
];

/** An entry in the status history of a record. Only the server creates these. */
export class StatusChange extends record(
  'status-change',
  { status: string, comment: string, changedAt: dateTime, changedBy: belongsTo('user') },
  { abstract: true },
) {
  /** Whether a person has written a comment. */
  get isNotable(): boolean {
    const { comment } = this;
    return isPresent(comment) && !AUTOMATIC_COMMENTS.some((text) => comment.includes(text));
  }
}
