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

/** A set of statuses. `text` joins them with commas, as a filter needs it. */
export function statusGroup(...members: readonly PlanStatus[]) {
  const names: ReadonlySet<Maybe<string>> = new Set(members);

  return { text: members.join(','), has: (status: Maybe<string>) => names.has(status) };
}

/** Not approved yet, or sent back. */
export const DRAFT_STATUSES = statusGroup('editing', 'submitted', 'rejected');

/** The work is still to be done. */
export const OPEN_STATUSES = statusGroup('editing', 'submitted', 'rejected', 'approved');

/** Only plans with these statuses should send their shifts to truckers. */
export const APPROVED_STATUSES = statusGroup('approved', 'complete');

/** The work is planned or done. */
export const STANDING_STATUSES = statusGroup('editing', 'submitted', 'approved', 'complete');

export const CALLED_OFF_STATUSES = statusGroup('cancelled', 'abandoned', 'scrapped');
