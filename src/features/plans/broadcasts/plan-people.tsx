import { humanize } from '@lib/text/casing';
import { Badge } from '@ui/badges/badge';
import { Card, CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import type { BroadcastPlan } from './records/broadcast-messages';

/** Lists a plan's drivers with the state of their day, and its subscribers with their contact methods. */
export const PlanPeople = observer(function PlanPeople({ plan }: { plan: BroadcastPlan }) {
  const { shiftsWithDrivers: shifts, jobProductionPlanSubscriptions: subscriptions } = plan;
  if (shifts.length + subscriptions.length === 0) return null;

  return (
    <Card title="People">
      {shifts.length > 0 && (
        <>
          <CardSubheading title="Drivers" />
          <List>
            {shifts.map(
              ({ id, sellerOperationsContact: driver, acceptedTrucker, hasTimeCards, isCheckedIn }) => (
                <ListItem
                  key={id}
                  title={driver?.name}
                  subtitle={acceptedTrucker?.companyName}
                  aside={
                    isCheckedIn && (
                      <Badge
                        tone={hasTimeCards ? undefined : 'green'}
                        icon={driver?.isTransmittingLocation ? 'location-arrow' : undefined}
                      >
                        {hasTimeCards ? 'Done' : 'Checked in'}
                      </Badge>
                    )
                  }
                />
              ),
            )}
          </List>
        </>
      )}

      {subscriptions.length > 0 && (
        <>
          <CardSubheading title="Subscribers" />
          <List>
            {subscriptions.map(({ id, user, calculatedContactMethod }) => (
              <ListItem key={id} title={user?.name} aside={humanize(calculatedContactMethod)} />
            ))}
          </List>
        </>
      )}
    </Card>
  );
});
