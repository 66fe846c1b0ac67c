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

const REFUSED = new Set<Maybe<string>>(['rejected', 'returned']);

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

/** The same, if its trucker has turned it down or given it back. */
export function refusedOffer<OfTender extends Tender>(
  offers: readonly Offer<OfTender>[],
): OfTender | undefined {
  const former = formerOffer(offers);

  return REFUSED.has(former?.status) ? former : undefined;
}
