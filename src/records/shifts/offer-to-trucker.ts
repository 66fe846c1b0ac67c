import { sortByDescending } from '@lib/lists/sort-by';
import { compact, type Maybe } from '@lib/values/presence';
import { isAcceptedTenderStatus } from '../tenders/tender-statuses';

interface Tender {
  status: Maybe<string>;
  createdAt: Maybe<Date>;
}

/** A planned shift as one tender offers it. */
interface Offer<OfTender extends Tender> {
  cancelledAt: Maybe<Date>;
  /** Missing on the customer's order. */
  brokerTender: Maybe<OfTender>;
}

/** The offer that a trucker has accepted or may still answer. */
export function standingOffer<OfTender extends Tender>(
  offers: readonly Offer<OfTender>[],
): OfTender | undefined {
  const tenders = compact(offers.map((offer) => (offer.cancelledAt ? null : offer.brokerTender)));

  return (
    tenders.find(({ status }) => isAcceptedTenderStatus(status)) ??
    tenders.find(({ status }) => status === 'offered')
  );
}

/** The last offer of those that went out, when none stands any more. */
export function formerOffer<OfTender extends Tender>(
  offers: readonly Offer<OfTender>[],
): OfTender | undefined {
  if (standingOffer(offers)) return undefined;

  const sent = compact(offers.map((offer) => offer.brokerTender)).filter(
    ({ status }) => status !== 'editing',
  );
  return sortByDescending(sent, ({ createdAt }) => createdAt?.getTime())[0];
}

/** How such an offer ended. Who takes one shift back leaves the tender's status as it was. */
export function outcomeOf({ status }: Tender): string {
  return status === 'rejected' || status === 'returned' ? status : 'withdrawn';
}
