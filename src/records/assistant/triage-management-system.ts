import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const TRIAGE = 'triage-management-system';

/** Light copies for the page where administrators review the questions that users asked the assistant. */
export class TriageQuestion extends lightCopy(
  TRIAGE,
  'question',
  ['content', 'isTriaged', 'triagedAt', 'createdAt', 'motivation', 'askedBy', 'assignedTo'],
  { answer: belongsTo('answer', { readOnly: true }) },
) {}

export class TriageAnswer extends lightCopy(TRIAGE, 'answer', ['content'], {
  feedback: belongsTo('answer-feedback', { inverse: 'answer' }),
}) {}

export class TriageFeedback extends lightCopy(
  TRIAGE,
  'answer-feedback',
  ['score', 'notes', 'betterContent'],
  { answer: belongsTo('answer') },
) {}

export class TriageUser extends lightCopy(TRIAGE, 'user', ['name'], {
  memberships: hasMany('membership', { inverse: 'user', readOnly: true }),
}) {}

/** A membership of any kind: in a branch, a customer, a trucker and so on. */
export class TriageMembership extends lightCopy(TRIAGE, 'membership', [], {
  organization: belongsTo('organization', { polymorphic: true, sync: true }),
  user: belongsTo('user', { sync: true }),
}) {}
