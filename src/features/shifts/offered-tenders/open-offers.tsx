import { OnceNearView } from '@ui/scrolling/once-near-view';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { OfferedTenderCard } from './offered-tender-card';
import { useOpenOffers } from './use-open-offers';

const CARD_HEIGHT = 560;

interface Props {
  truckerId: string;
  afterSave?: () => void;
}

/** Lists a trucker's unanswered offers, with buttons to answer them. Shows nothing if there are none. */
export const OpenOffers = observer(function OpenOffers({ truckerId, afterSave }: Props) {
  const offers = useOpenOffers(truckerId);
  const { value: tenders } = offers;

  if (offers.errors.length > 0 && tenders.length === 0)
    return <FailedPart heading="The open offers could not be loaded" from={offers} />;

  return (
    tenders.length > 0 && (
      <section aria-label="Open offers" className="grid grid-cols-1 items-start gap-3 md:grid-cols-2">
        <h2 className="col-span-full font-semibold">Open offers ({tenders.length})</h2>
        {tenders.map((tender) => (
          <OnceNearView key={tender.id} height={CARD_HEIGHT}>
            <OfferedTenderCard tender={tender} afterSave={afterSave} />
          </OnceNearView>
        ))}
      </section>
    )
  );
});
