import { useService } from '@core/services/use-service';
import { OwnOpenIncidents } from '@features/incidents/lists/own-open-incidents';
import { UpcomingLineups } from '@features/lineups/lists/upcoming-lineups';
import { DueActionItems, useDueActionItems } from '@features/management/action-items/lists/due-action-items';
import { TodaysCalendar } from '@features/people/users/calendar/todays-calendar';
import { SessionUser } from '@session/user/session-user';
import { CardsInOrder } from '@ui/cards/cards-in-order';
import { observer } from 'mobx-react-lite';
import { PlansShortOfTrucks } from './plans-short-of-trucks';
import { BranchAssignments, TruckersAssignments } from './truckers-assignments';
import { TruckersOffers } from './truckers-offers';

/** The day's work in an office: what is wrong or waits, then what today and tomorrow hold. */
export const DayAtTheDesk = observer(function DayAtTheDesk({ userId }: { userId: string }) {
  const dueItems = useDueActionItems(userId);
  const { isDriver, membershipOptions } = useService(SessionUser);
  const { brokerMemberships, customerMemberships } = membershipOptions;

  const desks = [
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
    <CardsInOrder>
      {/* For a user who also drives, these two cards stand above the driver's day. */}
      {!isDriver && <TruckersOffers />}
      {!isDriver && <TruckersAssignments />}
      {/* These two load at once. The plans of a large company take seconds, and the cards below wait for them. */}
      <DueActionItems userId={userId} from={dueItems} isOverdue />
      <OwnOpenIncidents userId={userId} />
      {desks.map(({ title, of }) => (
        <PlansShortOfTrucks
          key={JSON.stringify(of)}
          of={of}
          organizationName={desks.length > 1 ? title : undefined}
        />
      ))}
      <BranchAssignments />
      <DueActionItems userId={userId} from={dueItems} />
      <TodaysCalendar userId={userId} />
      {desks.map(({ title, of, within }) => (
        <UpcomingLineups
          key={JSON.stringify(of)}
          of={of}
          within={within}
          organizationName={desks.length > 1 ? title : undefined}
          pollerName="now"
        />
      ))}
    </CardsInOrder>
  );
});
