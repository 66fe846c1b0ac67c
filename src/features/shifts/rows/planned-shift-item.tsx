import type { RecordOf } from '@core/store/record-types';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { isPresent, type Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { formerOffer, outcomeOf } from '@records/shifts/offer-to-trucker';
import { Badge } from '@ui/badges/badge';
import { ListItem, type ListItemProps } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type AssignedShift, assignmentOf } from './assignment-of';
import { ShiftTitle } from './shift-title';
import { TrailerNumber } from './trailer-number';

type Named = Maybe<{ name: Maybe<string> }>;

/** The fields that a planned shift and its light copies have in common. */
interface PlannedShift
  extends
    AssignedShift,
    Pick<
      RecordOf<'job-schedule-shift'>,
      | 'cancelledAt'
      | 'dispatchInstructions'
      | 'isFlexible'
      | 'isPlannedProductive'
      | 'startAtMin'
      | 'startAtMax'
      | 'expectedMaterialTransactionCount'
      | 'expectedMaterialTransactionTons'
    > {
  startSite: Named;
  trailerClassification: Named;
}

interface Props extends Pick<ListItemProps, 'leading' | 'actions' | 'menu' | 'onClick' | 'children'> {
  shift: PlannedShift;
  /** The start as text, because each list decides whether to show the day. */
  start: string;
  timeZoneId: Zone;
  /** One more fact for the row. */
  fact?: Maybe<string>;
}

export const PlannedShiftItem = observer(function PlannedShiftItem(props: Props) {
  const { shift, start, timeZoneId, fact, children, ...item } = props;
  const accepted = shift.meta.accepted_shift_assignment;
  const formatDateTime = useFormatDateTime();
  const formatTime = (at: Maybe<Date>) => formatDateTime(at, 'LT', { timeZone: timeZoneId });

  return (
    <ListItem
      {...item}
      title={
        <ShiftTitle start={start} status={progressOf(shift)}>
          {assignmentOf(shift)}{' '}
          <TrailerNumber trailer={accepted?.trailer_number} tractor={accepted?.tractor_number} />
        </ShiftTitle>
      }
      subtitle={<Facts of={[...factsOf(shift, formatTime), fact]} />}
    >
      {shift.dispatchInstructions && (
        <p className="line-clamp-2 text-ink-muted">{shift.dispatchInstructions}</p>
      )}
      {children}
    </ListItem>
  );
});

/** Returns a badge for the shift's status: planned, lined up, offered, accepted and so on. */
function progressOf({
  meta,
  cancelledAt,
  lineupJobScheduleShift,
  tenderJobScheduleShifts: offers,
}: PlannedShift) {
  const statuses = meta.lineup_statuses;

  if (cancelledAt) return <StatusBadge status="cancelled" />;
  if (statuses?.is_accepted) return <StatusBadge status="accepted" />;
  if (statuses?.is_offered) return <StatusBadge status="offered" />;
  // The customer has cancelled its order, and no trucker has the shift or another offer of it.
  if (statuses?.is_customer_tender_job_schedule_shift_cancelled) return <StatusBadge status="cancelled" />;
  const former = formerOffer(offers);
  if (former) return <StatusBadge status={outcomeOf(former)} />;
  if (statuses?.is_rejected) return <StatusBadge status="rejected" />;
  if (statuses?.is_ordered) return <Badge tone="blue">Ordered</Badge>;

  return <Badge>{lineupJobScheduleShift?.trucker ? 'Lined up' : 'Planned'}</Badge>;
}

function factsOf(shift: PlannedShift, formatTime: (at: Maybe<Date>) => string): Maybe<string>[] {
  const { expectedMaterialTransactionCount: loads, expectedMaterialTransactionTons: tons } = shift;
  const range = [shift.startAtMin, shift.startAtMax].map(formatTime);
  const timeCardStatus = shift.meta.time_card_status?.status;

  return [
    shift.startSite?.name,
    shift.trailerClassification?.name,
    isPresent(loads) ? countOf(loads, 'load') : null,
    isPresent(tons) ? `${formatNumber(tons, { format: '0,0.[0]' })} tons` : null,
    shift.isFlexible ? `Flexible ${joinPresent(range, ' to ')}`.trim() : null,
    shift.isPlannedProductive ? null : 'Not productive',
    timeCardStatus ? `Time card ${humanize(timeCardStatus).toLowerCase()}` : null,
  ];
}
