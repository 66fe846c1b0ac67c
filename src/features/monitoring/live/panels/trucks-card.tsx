import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import type { MonitorProps } from '../plan-monitor';
import type { MonitoredShift } from '../records/monitored-shift';

export const TrucksCard = observer(function TrucksCard(props: MonitorProps) {
  const shifts = props.plan.brokerShifts;

  return (
    <Card title="Trucks">
      {shifts.length === 0 ? (
        <EmptyState isCompact title="No trucker has accepted a shift yet" />
      ) : (
        <List aria-label="Trucks">
          {shifts.map((shift) => (
            <TruckItem key={shift.id} {...props} shift={shift} />
          ))}
        </List>
      )}
    </Card>
  );
});

const TruckItem = observer(function TruckItem({
  monitor,
  plan,
  shift,
}: MonitorProps & { shift: MonitoredShift }) {
  const { minutesSinceLastTransaction: minutes, driverNearToSite: site, isActive } = shift;
  const isOverdue =
    plan.isLive && !shift.timeCardEndAt && (minutes ?? 0) > (plan.cycleMinsAvg ?? Infinity) * 1.25;

  return (
    <ListItem
      title={shift.label}
      subtitle={joinPresent(
        [
          shift.trailer?.number,
          countOf(shift.transactions.length, 'load'),
          isActive && site?.name ? `near ${site.name}` : null,
        ],
        ' · ',
      )}
      isSelected={monitor.selectedShift === shift}
      onClick={() => monitor.selectShift(shift)}
      aside={
        <span className="flex gap-1">
          {shift.sellerOperationsContact?.isNewDriver && <Badge>New</Badge>}
          <Badge tone={isOverdue ? 'red' : undefined}>
            {shift.isDone ? 'Done' : minutes === null ? 'No load yet' : `Loaded ${minutes} min ago`}
          </Badge>
        </span>
      }
    />
  );
});
