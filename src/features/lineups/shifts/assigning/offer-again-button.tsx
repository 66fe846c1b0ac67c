import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import type { ViewShift } from '@records/lineup-view/shift';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { observer } from 'mobx-react-lite';
import { NewOffers } from './new-offers';

interface Props {
  shifts: readonly ViewShift[];
  afterOffer: () => void;
}

/** Offers shifts again that have come back and are lined up with another trucker by now. A new dispatch would skip them. */
export const OfferAgainButton = observer(function OfferAgainButton({ shifts, afterOffer }: Props) {
  const newOffers = useService(NewOffers);
  const ready = shifts.filter((shift) => shift.isReadyForNewOffer);
  if (ready.length === 0) return null;

  return (
    <ClickTaskButton
      size="sm"
      variant="primary"
      icon="paper-plane"
      onClick={() => newOffers.offerAgain(ready).then(afterOffer)}
    >
      Offer {countOf(ready.length, 'shift')} again
    </ClickTaskButton>
  );
});
