import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import type { Day } from '@lib/dates/day';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { arrivalEstimateOf } from '@records/shift-changes/arrival-estimate-of';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PhoneLink } from '@ui/rights/phone-link';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { RundownShift } from './records/rundown';

interface Props {
  shifts: readonly RundownShift[];
  /** The day of the page. Last night's shifts are listed, too. */
  day: Day;
  now: Date;
}

/** Lists missing drivers first, because dispatch can call them. */
export function RundownList({ shifts, day, now }: Props) {
  function order(shift: RundownShift): number {
    if (shift.isOverdueAt(now)) return shift.acceptedDriver ? 0 : 1;
    return shift.readyToWork ? 3 : 2;
  }

  return (
    <List aria-label="Shifts">
      {sortBy(shifts, order).map((shift) => (
        <RundownRow key={shift.id} shift={shift} day={day} isOverdue={shift.isOverdueAt(now)} />
      ))}
    </List>
  );
}

const RundownRow = observer(function RundownRow({
  shift,
  day,
  isOverdue,
}: {
  shift: RundownShift;
  day: Day;
  isOverdue: boolean;
}) {
  const { formatEnd } = useService(DateTimeFormatter);
  const time = (at: Maybe<Date>) => formatEnd(day, at, { timeZone: zoneOf(shift) });
  const { acceptedDriver: driver, acceptedTrucker: trucker, readyToWork: checkIn } = shift;

  const full = useService(Store).peek('job-schedule-shift', shift.id);
  const working = full?.acceptedBrokerTenderJobScheduleShift;
  const { acceptedBrokerTenderJobScheduleShift: offer } = shift;
  const arrival = offer && arrivalEstimateOf(offer);

  return (
    <ListItem
      tone={isOverdue ? 'red' : undefined}
      title={driver?.name ?? 'No driver'}
      subtitle={
        <Facts
          of={[
            time(shift.startAt),
            full?.jobProductionPlan && formatJobLabel(full.jobProductionPlan),
            trucker?.companyName ?? 'No trucker',
            working?.trailer?.number && `Trailer ${working.trailer.number}`,
          ]}
        />
      }
      aside={
        <span className="flex flex-wrap justify-end gap-1.5">
          <SetbackBadge plan={shift.job?.jobProductionPlan} />
          {checkIn && (
            <Badge tone={shift.isCheckInOnTime ? 'green' : 'orange'}>
              {`${shift.isCheckInOnTime ? 'In' : 'In late,'} ${time(checkIn.occurredAt)}`}
            </Badge>
          )}
          {checkIn?.isNearby === false && <Badge tone="yellow">Far from the start site</Badge>}
          {isOverdue && <Badge tone="red">{driver ? 'Not checked in' : 'Unassigned'}</Badge>}
          {!checkIn && arrival?.expectedAt && <Badge>{`Expected ${time(arrival.expectedAt)}`}</Badge>}
          {!checkIn && arrival?.unsure && <Badge>Arrival not sure yet</Badge>}
        </span>
      }
    >
      {!checkIn && <PhoneLink person={driver} truckerId={trucker?.id} />}
      {arrival?.note && <p className="text-ink-muted">{arrival.note}</p>}
    </ListItem>
  );
});
