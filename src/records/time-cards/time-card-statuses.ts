import type { Maybe } from '@lib/values/presence';

export const TIME_CARD_STATUSES = ['editing', 'submitted', 'approved', 'rejected'] as const;

export type TimeCardStatus = (typeof TIME_CARD_STATUSES)[number];

/** Cards and time sheets alike can be changed until they are submitted, and again once rejected. */
export function isEditableStatus(status: Maybe<string>): boolean {
  return status === 'editing' || status === 'rejected';
}
