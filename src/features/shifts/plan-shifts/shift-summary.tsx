import type { RecordOf } from '@core/store/record-types';
import { formatInZone } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { isPresent, type Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

type Shift = RecordOf<'job-schedule-shift'>;
type Named = Maybe<{ name: Maybe<string> }>;

/** What a planned shift and its read-only copy have in common. */
interface PlannedShift extends Pick<
  Shift,
  | 'meta'
  | 'cancelledAt'
  | 'isFlexible'
  | 'isPlannedProductive'
  | 'startAtMin'
  | 'startAtMax'
  | 'expectedMaterialTransactionCount'
  | 'expectedMaterialTransactionTons'
> {
  startSite: Named;
  trailerClassification: Named;
  lineupJobScheduleShift: Maybe<{ trucker: Maybe<{ companyName: Maybe<string> }>; driver: Named }>;
}

/** Who drives, or is meant to. */
export function assignmentOf({ meta, lineupJobScheduleShift: linedUp }: PlannedShift): string {
  const accepted = meta.accepted_shift_assignment;

  return accepted?.trucker_company_name
    ? joinPresent([accepted.trucker_company_name, accepted.driver_name, accepted.trailer_number], ' · ')
    : joinPresent([linedUp?.trucker?.companyName, linedUp?.driver?.name], ' · ') || 'No trucker yet';
}

export function detailsOf(shift: PlannedShift, timeZoneId: string): string {
  const { expectedMaterialTransactionCount: loads, expectedMaterialTransactionTons: tons } = shift;
  const range = [shift.startAtMin, shift.startAtMax].map((at) => formatInZone(at, 'LT', timeZoneId));

  return joinPresent(
    [
      shift.startSite?.name,
      shift.trailerClassification?.name,
      isPresent(loads) ? countOf(loads, 'load') : null,
      isPresent(tons) ? `${formatNumber(tons, { format: '0,0.[0]' })} tons` : null,
      shift.isFlexible ? `Flexible ${joinPresent(range, ' to ')}`.trim() : null,
      shift.isPlannedProductive ? null : 'Not productive',
    ],
    ' · ',
  );
}

/** How far a shift has come on its way to a trucker. */
export const ShiftProgress = observer(function ShiftProgress({ shift }: { shift: PlannedShift }) {
  const statuses = shift.meta.lineup_statuses;

  if (shift.cancelledAt || statuses?.is_customer_tender_job_schedule_shift_cancelled)
    return <StatusBadge status="cancelled" />;
  if (statuses?.is_accepted) return <StatusBadge status="accepted" />;
  if (statuses?.is_offered) return <StatusBadge status="offered" />;
  if (statuses?.is_rejected) return <StatusBadge status="rejected" />;
  if (statuses?.is_ordered) return <Badge tone="blue">Ordered</Badge>;

  return <Badge>{shift.lineupJobScheduleShift?.trucker ? 'Lined up' : 'Planned'}</Badge>;
});

/** A row's first line: the start, in a column of its own, and then who drives. */
export function ShiftTitle({ start, children }: { start: string; children: string }) {
  return (
    <span className="flex flex-wrap items-baseline gap-x-3">
      <span className="min-w-16 font-semibold whitespace-nowrap tabular-nums">{start}</span>{' '}
      <span className="line-clamp-2 min-w-0 font-normal whitespace-normal">{children}</span>
    </span>
  );
}
