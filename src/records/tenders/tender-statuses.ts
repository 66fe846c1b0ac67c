export const TENDER_STATUSES = [
  'editing',
  'offered',
  'accepted',
  'sourced',
  'rejected',
  'cancelled',
  'returned',
] as const;

export type TenderStatus = (typeof TENDER_STATUSES)[number];

type Moves = Partial<Record<TenderStatus, readonly TenderStatus[]>>;

/** The statuses to which each side may move a tender, by its present status. */
export const BUYER_MOVES: Moves = {
  editing: ['offered', 'cancelled'],
  offered: ['cancelled'],
  accepted: ['cancelled'],
  sourced: ['cancelled'],
};

export const SELLER_MOVES: Moves = {
  offered: ['accepted', 'rejected'],
  accepted: ['returned'],
  sourced: ['returned'],
};

export function isAcceptedTenderStatus(status: string | null | undefined): boolean {
  return status === 'accepted' || status === 'sourced';
}

/** A tender that is over gets no driver. */
export function isEndedTenderStatus(
  status: string | null | undefined,
): status is 'rejected' | 'cancelled' | 'returned' {
  return status === 'rejected' || status === 'cancelled' || status === 'returned';
}
