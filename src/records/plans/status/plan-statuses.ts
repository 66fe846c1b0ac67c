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

/** Before that, its shifts should not go out to truckers. */
export function isApprovedStatus(status: string | null | undefined): boolean {
  return status === 'approved' || status === 'complete';
}
