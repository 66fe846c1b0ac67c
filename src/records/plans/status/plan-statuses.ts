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

/** A filter that also finds abandoned plans. Without it, the server leaves them out, even if the filter names their ids. */
export const OF_ANY_STATUS = { status: statuses.join(',') };

/** Returns a set of statuses. For filters, `text` has them separated by commas. */
export function statusGroup(...members: readonly PlanStatus[]) {
  const names: ReadonlySet<Maybe<string>> = new Set(members);

  return { text: members.join(','), has: (status: Maybe<string>) => names.has(status) };
}

/** The plan is not approved. */
export const DRAFT_STATUSES = statusGroup('editing', 'submitted', 'rejected');

/** The work still has to be done. */
export const OPEN_STATUSES = statusGroup('editing', 'submitted', 'rejected', 'approved');

/** Only the shifts of such plans should be offered to truckers. */
export const APPROVED_STATUSES = statusGroup('approved', 'complete');

/** Somebody may have worked. A plan can be cancelled in the middle of its day, for example when it rains. */
export const WORKED_STATUSES = statusGroup('approved', 'complete', 'cancelled');

/** The work is planned or done. */
export const STANDING_STATUSES = statusGroup('editing', 'submitted', 'approved', 'complete');

export const CALLED_OFF_STATUSES = statusGroup('cancelled', 'abandoned', 'scrapped');
