import { useService } from '@core/services/use-service';
import { OpenOffersCard } from '@features/shifts/offered-tenders/open-offers-card';
import { joinPresent } from '@lib/text/join';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';

/** The open offers of each trucker that the user manages. */
export const TruckersOffers = observer(function TruckersOffers() {
  const managed = useService(SessionUser).membershipOptions.truckerMemberships.filter(
    ({ isManager }) => isManager,
  );

  return managed.map(({ id, title, organizationId, brokerId, broker }) =>
    organizationId && brokerId ? (
      <OpenOffersCard
        key={id}
        branchId={brokerId}
        truckerId={organizationId}
        name={managed.length > 1 ? joinPresent([title, broker?.companyName], ' · ') : undefined}
      />
    ) : null,
  );
});
