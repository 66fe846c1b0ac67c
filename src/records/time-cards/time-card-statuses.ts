import type { Maybe } from '@lib/values/presence';

export const TIME_CARD_STATUSES = ['editing', 'submitted', 'approved', 'rejected'] as const;

export type TimeCardStatus = (typeof TIME_CARD_STATUSES)[number];

/** Whether a time card or time sheet can be changed. It can before it is submitted, and after it was rejected. */
export function isEditableStatus(status: Maybe<string>): boolean {
  return status === 'editing' || status === 'rejected';
}
