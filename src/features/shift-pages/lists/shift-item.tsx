import type { RecordOf } from '@core/store/record-types';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { ShiftProgressBadge } from '@features/shifts/progress/shift-progress-badge';
import { TrailerNumber } from '@features/shifts/rows/trailer-number';
import { countedLoads } from '@lib/hauling/tickets';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { ListItem, type ListItemProps } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { keepNumbersWhole } from '@ui/text/whole-numbers';
import { observer } from 'mobx-react-lite';

type ListedShift = RecordOf<'shifts.list.tender-job-schedule-shift' | 'tender-job-schedule-shift'>;

interface Props extends Pick<ListItemProps, 'link' | 'children'> {
  shift: ListedShift;
  perspective: 'customer' | 'trucker' | 'driver';
}

export const ShiftItem = observer(function ShiftItem({ shift, perspective, link, children }: Props) {
  const formatWhen = useFormatWhen();

  const worked = perspective === 'customer' ? shift.acceptedBrokerTenderJobScheduleShift : shift;
  const job = shift.jobScheduleShift?.job;
  const loads = worked && countedLoads(worked.materialTransactions).length;

  const crew = [
    perspective === 'trucker' ? null : worked?.acceptedTrucker?.companyName,
    worked && perspective !== 'driver' ? (worked.sellerOperationsContact?.name ?? 'No driver') : null,
  ];

  return (
    <ListItem
      link={link ?? { to: '~shifts.show', params: { shift_id: shift.id } }}
      title={
        <span className="flex flex-wrap gap-x-4">
          <span className="font-semibold tabular-nums sm:min-w-40">
            {formatWhen(shift.startAt, { timeZone: zoneOf(shift) })}
          </span>{' '}
          <span className="min-w-0 wrap-anywhere">
            {keepNumbersWhole(
              job?.jobProductionPlan ? formatJobName(job.jobProductionPlan) : job?.jobSite?.name,
            )}
          </span>
        </span>
      }
      subtitle={
        <Facts
          of={[
            ...crew,
            perspective === 'customer' ? null : job?.customer?.companyName,
            joinPresent(job?.materialTypes.map((type) => type.displayName ?? type.name) ?? [], ', '),
            loads ? countOf(loads, 'load') : null,
          ]}
        />
      }
      aside={
        <>
          <TrailerNumber trailer={worked?.trailer?.number} tractor={worked?.tractor?.number} />
          {!worked && <Badge>No trucker yet</Badge>}
          {!worked?.timeCards.length && <SetbackBadge plan={job?.jobProductionPlan} />}
          {/* A customer's list does not load check-ins. So there, the progress shows only if the shift has a time card. */}
          {worked && (perspective !== 'customer' || worked.timeCards.length > 0) && (
            <ShiftProgressBadge shift={worked} />
          )}
        </>
      }
    >
      {children}
    </ListItem>
  );
});
