import { sortByDescending } from '@lib/lists/sort-by';
import { compact, type Maybe } from '@lib/values/presence';
import { isAcceptedTenderStatus } from '../tenders/tender-statuses';

interface Tender {
  status: Maybe<string>;
  createdAt: Maybe<Date>;
}

/** A tender shift: one offer of a planned shift. */
interface Offer<OfTender extends Tender> {
  cancelledAt: Maybe<Date>;
  /** Missing if this is the customer's offer to the branch. */
  brokerTender: Maybe<OfTender>;
}

/** Returns the offer that a trucker has accepted, or can still accept. */
export function standingOffer<OfTender extends Tender>(
  offers: readonly Offer<OfTender>[],
): OfTender | undefined {
  const tenders = compact(offers.map((offer) => (offer.cancelledAt ? null : offer.brokerTender)));

  return (
    tenders.find(({ status }) => isAcceptedTenderStatus(status)) ??
    tenders.find(({ status }) => status === 'offered')
  );
}

/** Returns the newest offer that was sent, if all of them have ended. */
export function formerOffer<OfTender extends Tender>(
  offers: readonly Offer<OfTender>[],
): OfTender | undefined {
  if (standingOffer(offers)) return undefined;

  const sent = compact(offers.map((offer) => offer.brokerTender)).filter(
    ({ status }) => status !== 'editing',
  );
  return sortByDescending(sent, ({ createdAt }) => createdAt?.getTime())[0];
}

/** Returns how an ended offer has ended. If the branch has withdrawn only this shift, the tender still has its old status. */
export function outcomeOf({ status }: Tender): string {
  return status === 'rejected' || status === 'returned' ? status : 'withdrawn';
}
