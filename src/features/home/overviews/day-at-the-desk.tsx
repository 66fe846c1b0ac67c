import { useService } from '@core/services/use-service';
import { UpcomingLineups } from '@features/lineups/lists/upcoming-lineups';
import { DueActionItems } from '@features/management/action-items/lists/due-action-items';
import { TodaysCalendar } from '@features/people/users/calendar/todays-calendar';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { TruckersOffers } from './truckers-offers';

/** The day's work of somebody who does not drive: what waits for an answer, then what today and tomorrow hold. */
export const DayAtTheDesk = observer(function DayAtTheDesk({ userId }: { userId: string }) {
  const { brokerMemberships, customerMemberships } = useService(SessionUser).membershipOptions;

  const lineups = [
    ...brokerMemberships.flatMap(({ title, organizationId: broker }) =>
      broker ? [{ title, of: { broker }, within: { branch_id: broker } }] : [],
    ),
    ...customerMemberships.flatMap(({ title, isManager, organizationId: customer, brokerId }) =>
      isManager && customer && brokerId
        ? [{ title, of: { customer }, within: { branch_id: brokerId, customer_id: customer } }]
        : [],
    ),
  ];

  return (
    <>
      <TruckersOffers />
      <TodaysCalendar userId={userId} />
      {lineups.map(({ title, of, within }) => (
        <UpcomingLineups
          key={JSON.stringify(of)}
          of={of}
          within={within}
          organizationName={lineups.length > 1 ? title : undefined}
          pollerName="now"
        />
      ))}
      <DueActionItems userId={userId} />
    </>
  );
});
