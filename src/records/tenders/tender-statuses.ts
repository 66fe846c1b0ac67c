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

/** The statuses that the buyer can give to a tender, for each status that it can have now. Below are the seller's. */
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

/** Whether the tender has ended. Its shifts then need no driver. */
export function isEndedTenderStatus(
  status: string | null | undefined,
): status is 'rejected' | 'cancelled' | 'returned' {
  return status === 'rejected' || status === 'cancelled' || status === 'returned';
}
