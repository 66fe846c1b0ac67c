import type { Maybe } from '@lib/values/presence';

export const statuses = [
  'editing',
  'submitted',
  'rejected',
  'approved',
  'cancelled',
  'complete',
  'abandoned',
  'scrapped',
] as const;

export type PlanStatus = (typeof statuses)[number];

/** Statuses that a rule or a request goes by together. `text` names them in the given order, as a filter does. */
export function statusGroup(...members: readonly PlanStatus[]) {
  const names: ReadonlySet<Maybe<string>> = new Set(members);

  return { text: members.join(','), has: (status: Maybe<string>) => names.has(status) };
}

/** Not approved yet, or sent back. */
export const DRAFT_STATUSES = statusGroup('editing', 'submitted', 'rejected');

/** Whose work is still to be done. */
export const OPEN_STATUSES = statusGroup('editing', 'submitted', 'rejected', 'approved');

/** Earlier than that, a plan's shifts should not go out to truckers. */
export const APPROVED_STATUSES = statusGroup('approved', 'complete');

/** Of work that is planned or done: neither sent back nor called off. */
export const STANDING_STATUSES = statusGroup('editing', 'submitted', 'approved', 'complete');

export const CALLED_OFF_STATUSES = statusGroup('cancelled', 'abandoned', 'scrapped');
