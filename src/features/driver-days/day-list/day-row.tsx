import { useService } from '@core/services/use-service';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import type { DaysOwner } from './day-access';
import { customerShiftLink, planLink, timeCardLinkFor } from './day-links';
import type { IndexDriverDay, IndexShift } from './records/index-driver-day';
import type { DriverDaysScreen } from './screens/driver-days.route';
import type { ShiftSummary } from './shift-summaries';
import { shiftWarnings } from './shift-warnings';
import type { VisibleMeta } from './visible-meta';

export interface DayRowProps {
  day: IndexDriverDay;
  screen: DriverDaysScreen;
  ownerKind: DaysOwner;
  visibleMeta: VisibleMeta;
}

/** Shows a driver with their trucks and trailers, and the day's shifts one below the other. */
export const DayRow = observer(function DayRow(props: DayRowProps) {
  const { day, visibleMeta } = props;
  useEffect(() => visibleMeta.see(day), [visibleMeta, day]);

  return (
    <div className="grid grid-cols-1 gap-x-6 gap-y-2 px-gutter py-3 md:grid-cols-[minmax(0,15rem)_minmax(0,1fr)]">
      <div className="min-w-0">
        <TextLink
          to="~driver-days.show"
          params={{ trucker_shift_set_id: day.id }}
          className="font-medium wrap-anywhere"
        >
          {day.driver?.name ?? 'No driver'}
        </TextLink>
        <p className="truncate text-xs text-ink-muted">{day.trucker?.companyName}</p>
        {day.sortedEquipment.map(({ trailer, tractor }) => (
          <p key={`${trailer?.id ?? ''} ${tractor?.id ?? ''}`} className="truncate text-xs text-ink-muted">
            {joinPresent(
              [
                tractor?.number && `Tractor ${tractor.number}`,
                trailer?.number && `Trailer ${trailer.number}`,
              ],
              ' · ',
            )}
          </p>
        ))}
        {day.hasOpenShortfall && <Badge tone="yellow">Shortfall to allocate</Badge>}
      </div>
      <ul aria-label={`Shifts of ${day.driver?.name ?? 'the day'}`} className="grid grid-cols-1 gap-2">
        {day.shiftSummaries.map((summary) => (
          <ShiftLine key={summary.shift.id} summary={summary} {...props} />
        ))}
      </ul>
    </div>
  );
});

type ShiftLineProps = DayRowProps & { summary: ShiftSummary<IndexShift> };

const ShiftLine = observer(function ShiftLine({ summary, day, screen, ownerKind }: ShiftLineProps) {
  const { formatEnd, formatRange } = useService(DateTimeFormatter);
  const now = useService(Clock).now();
  const { shift, timeCard: card, shiftOverlapMinutes: overlap, shiftSlack: slack } = summary;
  const zone = { timeZone: zoneOf(shift) };
  // A shift has no time card before its end, so that is not a mistake yet.
  const isMissed = shift.isExpectingTimeCard && !!summary.plannedEndAt && summary.plannedEndAt < now;
  const isCancelled = !!shift.cancelledAt && !card;
  const warnings = screen.loadShiftStats && !isCancelled ? shiftWarnings(shift, card, now) : [];

  return (
    <li className="grid min-w-0 grid-cols-1 gap-x-4 gap-y-1 sm:grid-cols-[9.5rem_minmax(0,1fr)_auto]">
      <span className="tabular-nums">
        {formatRange(summary.startAt, summary.endAt, zone)}
        <span className="block text-xs text-ink-muted">
          {card
            ? formatHoursMinutes(Math.round((card.totalHours ?? 0) * 60))
            : `planned to ${formatEnd(summary.startAt, summary.plannedEndAt, zone)}`}
        </span>
      </span>
      <span className="min-w-0">
        <TextLink {...planLink(day, shift)} className="wrap-anywhere">
          {formatJobLabel(shift.jobProductionPlan)}
        </TextLink>
        <span className="block text-xs text-ink-muted">
          <Facts
            of={[
              shift.customer?.companyName,
              ownerKind !== 'trucker' && shift.jobScheduleShift?.acceptedCustomerTenderJobScheduleShiftId && (
                <TextLink {...customerShiftLink(day, shift)}>Customer shift</TextLink>
              ),
              slack && `${formatHoursMinutes(slack)} after the last`,
            ]}
          />
        </span>
      </span>
      <span className="flex flex-wrap items-start gap-1.5 sm:justify-end">
        {screen.showShiftOverlaps && overlap && (
          <Badge tone="red">{`Overlaps ${formatHoursMinutes(overlap)}`}</Badge>
        )}
        {warnings.map((warning) => (
          <Badge key={warning} tone="orange">
            {warning}
          </Badge>
        ))}
        {card ? (
          <TextLink {...timeCardLinkFor(ownerKind, day, shift, card)}>
            <StatusBadge status={card.status} />
          </TextLink>
        ) : isCancelled ? (
          <StatusBadge status="cancelled" />
        ) : (
          <Badge {...(isMissed ? { tone: 'yellow' } : { variant: 'quiet' })}>No time card</Badge>
        )}
      </span>
      {screen.isShowingAttachments && card && (
        <div className="sm:col-span-3">
          <FileAttachments of={card} title="Attachments" isReadOnly />
        </div>
      )}
    </li>
  );
});
