import { formatJobLabel } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { tenderLink } from '../tenders/tender-link';
import { useOpenOffers } from './use-open-offers';

interface Props {
  branchId: string;
  truckerId: string;
  /** The trucker's name. Pass it if the user manages several truckers. */
  name?: string;
}

/** Lists a trucker's unanswered offers. Each row links to the page where the user can answer. */
export const OpenOffersCard = observer(function OpenOffersCard({ branchId, truckerId, name }: Props) {
  const offers = useOpenOffers(truckerId);
  const formatWhen = useFormatWhen();

  return (
    <Card
      title={offers.value.length > 0 ? `Open Offers (${offers.value.length})` : 'Open Offers'}
      subtitle={name}
      actions={
        <BtnLinkTo
          variant="ghost"
          to={`${TRUCKER}.tenders`}
          params={{ branch_id: branchId, trucker_id: truckerId }}
        >
          All Tenders
        </BtnLinkTo>
      }
    >
      <LoadedList aria-label="Open offers" from={offers} empty={{ title: 'No open offers' }}>
        {(tender) => (
          <ListItem
            icon="tender"
            link={tenderLink(tender)}
            title={formatJobLabel(tender.job?.jobProductionPlan) || `Tender #${tender.id}`}
            subtitle={
              <Facts
                of={[
                  formatWhen(tender.startAt, { timeZone: zoneOf(tender) }),
                  countOf(tender.openShifts.length, 'shift'),
                  tender.job?.customer?.companyName,
                ]}
              />
            }
          />
        )}
      </LoadedList>
    </Card>
  );
});
