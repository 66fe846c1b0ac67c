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

export const unmovableStatuses: readonly PlanStatus[] = ['approved', 'complete'];
