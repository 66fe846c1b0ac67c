import { useApp } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { uniqBy } from '@lib/lists/uniq';
import { findDriverDay } from '@records/driver-days/find-driver-day';
import { hasShortfall } from '@records/driver-days/shortfall-groups';
import type { TimeCard } from '@records/time-cards/time-card';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { ShortfallDetails } from './shortfall-details';

/** Shows the shortfalls of the day that a card belongs to. Shows nothing if there are none that the user may see. */
export const DriverDayShortfallStatus = observer(function DriverDayShortfallStatus({
  timeCard,
}: {
  timeCard: TimeCard;
}) {
  const app = useApp();
  const { tenderJobScheduleShiftId: shiftId, status, totalHours } = timeCard;

  // The shortfall changes with the card's hours and status, so the day loads again when they change.
  const loaded = useComputedTask([shiftId, status, totalHours], function* ([id]) {
    return id ? yield* findDriverDay(app, id) : undefined;
  });
  const driverDay = loaded.value;

  if (!driverDay) return <FailedPart from={loaded} />;

  const pending = uniqBy(driverDay.pendingShortfallGroups, (group) =>
    JSON.stringify(group.shortfall_not_allocatable_reasons),
  );
  const groups = {
    customer: driverDay.customerShortfallCalculationDetails,
    broker: driverDay.brokerShortfallCalculationDetails,
  };
  const sides = (['customer', 'broker'] as const).filter((side) => groups[side].some(hasShortfall));

  if (sides.length === 0) return null;

  return (
    <Card
      title="Driver Day Shortfall"
      actions={pending.length > 0 && <Badge tone="yellow">{pending.length} pending</Badge>}
    >
      {sides.map((side) => (
        <ShortfallDetails key={side} driverDay={driverDay} perspective={side} />
      ))}
    </Card>
  );
});
