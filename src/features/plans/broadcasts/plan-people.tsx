import { humanize } from '@lib/text/casing';
import { Badge } from '@ui/badges/badge';
import { Card, CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import type { BroadcastPlan, BroadcastShift } from './records/broadcast-messages';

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
            {shifts.map((shift) => (
              <ListItem
                key={shift.id}
                title={shift.sellerOperationsContact?.name}
                subtitle={shift.acceptedTrucker?.companyName}
                aside={<DriverState shift={shift} />}
              />
            ))}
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

const DriverState = observer(function DriverState({ shift }: { shift: BroadcastShift }) {
  const { hasTimeCards, isCheckedIn, sellerOperationsContact: driver } = shift;
  const icon = driver?.isTransmittingLocation ? 'location-arrow' : undefined;

  if (hasTimeCards) return <Badge icon={icon}>Done</Badge>;
  if (isCheckedIn)
    return (
      <Badge tone="green" icon={icon}>
        Checked in
      </Badge>
    );
  return icon && <Badge icon={icon}>Sharing location</Badge>;
});
