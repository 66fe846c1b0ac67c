import { derived } from '@core/reactive/derived';
import { useService } from '@core/services/use-service';
import { Server } from '@data/server/server';
import { formatLatency, latencyOf } from '@features/hauling/maps/position-latency';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { SiteEventBadge } from '@features/shifts/site-events/site-event-row';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { arrivalEstimateOf } from '@records/shift-changes/arrival-estimate-of';
import { isCheckInOnTime } from '@records/shifts/check-in-window';
import { trackingColorOf } from '@records/user-locations/last-known';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { onDemand } from '@ui/loading/on-demand';
import { useNow } from '@ui/motion/use-now';
import { NearView } from '@ui/scrolling/near-view';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useHidden } from '../display-settings';
import type { DriverShiftsEntry } from '../driver-entries';
import type { BoardProps } from '../status-board';

const LATENCY_TICK = 2000;

const DriverDetails = onDemand(async () => (await import('./driver-details')).DriverDetails);

export interface EntryProps extends BoardProps {
  entry: DriverShiftsEntry;
}

/** Redraws only if something about its driver has changed. Texts that change with the clock are views of their own. */
export const DriverRow = observer(function DriverRow({ entry, board }: EntryProps) {
  const isPicked = derived(() => board.isPicked(entry.driverId));
  const isOpen = derived(() => isPicked && board.driverIds.length === 1);
  // Once the user has worked in the row, it stays drawn, so that nothing typed is lost.
  const [isKept, setKept] = useState(false);

  return (
    <NearView
      as="li"
      height={64}
      placeholder={entry.driverName}
      isKept={isOpen || isKept}
      onFocusCapture={() => setKept(true)}
    >
      <Summary entry={entry} board={board} isPicked={isPicked} isOpen={isOpen} />
      <KeepsEntries items={isOpen ? [entry] : []} keyOf={({ driverId }) => driverId}>
        {(open) => <DriverDetails entry={open} board={board} />}
      </KeepsEntries>
    </NearView>
  );
});

interface SummaryProps extends EntryProps {
  isPicked: boolean;
  isOpen: boolean;
}

const Summary = observer(function Summary({ entry, board, isPicked, isOpen }: SummaryProps) {
  const { shifts, truckerShiftSet: day } = entry;
  const event = derived(() => board.status.lastEventOf(day?.id));
  const isTrailerHidden = useHidden('isHidingTrailer');
  const isTractorHidden = useHidden('isHidingTractor');
  const jobs = [...new Set(shifts.map(({ jobProductionPlan }) => formatJobLabel(jobProductionPlan)))];

  return (
    <button
      type="button"
      aria-expanded={isOpen}
      className={cn(
        'grid w-full cursor-pointer grid-cols-[4.5rem_minmax(0,1fr)] items-center gap-x-3 gap-y-1 px-gutter py-2.5 text-left focus-inset hover:bg-hover',
        '@lg:grid-cols-[4.5rem_minmax(0,4fr)_minmax(0,5fr)] @2xl:grid-cols-[4.5rem_minmax(0,4fr)_minmax(0,5fr)_minmax(0,5fr)]',
        isPicked && 'bg-accent-soft',
      )}
      onClick={() => board.pick(entry.driverId)}
    >
      <Start entry={entry} board={board} />

      <span>
        <span className="block truncate font-medium">{entry.driverName}</span>
        <span className="block text-xs text-ink-muted">
          <Facts
            of={[
              day?.trucker?.companyName,
              !isTractorHidden && day?.tractor?.number && `Tractor ${day.tractor.number}`,
              !isTrailerHidden && day?.trailer?.number && `Trailer ${day.trailer.number}`,
            ]}
          />
        </span>
      </span>

      <span className="@max-lg:col-start-2">
        <span className="block truncate">{joinPresent(jobs, ', ')}</span>
        <Loads entry={entry} />
      </span>

      <span className="flex flex-wrap items-center gap-x-2 gap-y-1 @max-2xl:col-start-2 @lg:@max-2xl:col-end-4">
        <CheckIn entry={entry} board={board} />
        <SiteEventBadge type={event?.eventType} />
        <Latency entry={entry} board={board} />
      </span>
    </button>
  );
});

const Start = observer(function Start({ entry: { shifts }, board }: EntryProps) {
  const { formatEnd } = useService(DateTimeFormatter);
  const isTimeHidden = useHidden('isHidingStartTime');
  const isCountHidden = useHidden('isHidingShiftCount');
  const [first] = shifts;

  return (
    <span className="tabular-nums">
      {!isTimeHidden && (
        <span className="block font-semibold">
          {first && formatEnd(board.status.props.day, first.startAt, { timeZone: zoneOf(first) })}
        </span>
      )}
      {!isCountHidden && shifts.length > 1 && (
        <span className="block text-xs text-ink-muted">{countOf(shifts.length, 'shift')}</span>
      )}
    </span>
  );
});

const Loads = observer(function Loads({ entry }: Pick<EntryProps, 'entry'>) {
  const formatDateTime = useFormatDateTime();
  const now = useNow();
  const { shifts } = entry;
  const current = entry.currentShiftAt(now);
  const loads = sumBy(shifts, (shift) => shift.loads.length);
  const expected = sumBy(shifts, (shift) => shift.jobScheduleShift?.expectedMaterialTransactionCount ?? 0);
  const time = (at: Date | null | undefined) =>
    formatDateTime(at, 'LT', { timeZone: current && zoneOf(current) });

  const lastAt = current?.lastMaterialTransaction?.transactionAt;
  const nextAt = current?.isCheckedIn ? current.nextTransactionExpectedAt(now) : undefined;
  const isOverdue = Boolean(nextAt && nextAt < now);

  return (
    <span className="block text-xs text-ink-muted">
      <Facts
        of={[
          expected > 0 ? `${loads} of ${countOf(expected, 'load')}` : countOf(loads, 'load'),
          lastAt && `last ${time(lastAt)}`,
          nextAt && (
            <span
              className={cn(isOverdue && 'font-medium text-warning-ink')}
            >{`next due ${time(nextAt)}`}</span>
          ),
        ]}
      />
    </span>
  );
});

/** Shows the check-in of the shift that is next or under way. */
const CheckIn = observer(function CheckIn({ entry, board }: EntryProps) {
  const formatDateTime = useFormatDateTime();
  const isLate = derived(() => board.lateDriverIds.has(entry.driverId));
  const isCalledOff = derived(() => board.calledOffEntry === entry);
  const isHidden = useHidden('isHidingCheckIn');
  if (isCalledOff) return <Badge tone="red">No shift left on this day</Badge>;
  if (isHidden) return null;

  const shift = entry.currentShiftAt(board.status.tick) ?? entry.shifts.find(({ isComplete }) => !isComplete);
  if (isLate)
    return (
      <>
        <SetbackBadge plan={shift?.jobProductionPlan} />
        <Badge tone="red">Not checked in</Badge>
      </>
    );
  if (!shift) return <Badge icon="check">Done</Badge>;

  const { startAt } = shift;
  const timeZone = zoneOf(shift);
  const checkInAt = shift.serviceEvents[0]?.occurredAt;
  const arrival = arrivalEstimateOf(shift);

  if (checkInAt)
    return isCheckInOnTime(checkInAt, startAt) ? (
      <Badge icon="check">In {formatDateTime(checkInAt, 'LT', { timeZone })}</Badge>
    ) : (
      <Badge tone="orange">In late, {formatDateTime(checkInAt, 'LT', { timeZone })}</Badge>
    );

  return (
    arrival && (
      <Badge>
        {arrival.expectedAt
          ? `Expected ${formatDateTime(arrival.expectedAt, 'LT', { timeZone })}`
          : 'Arrival not sure yet'}
      </Badge>
    )
  );
});

/** How old the driver's position is. */
const Latency = observer(function Latency({ entry, board }: EntryProps) {
  const estimate = board.status.positions.of(entry.driverId);
  const server = useService(Server);
  useNow(LATENCY_TICK);
  if (useHidden('isHidingLatency') || !estimate) return null;

  const seconds = latencyOf(estimate, server.now());
  return (
    <Badge tone={trackingColorOf(seconds)} hasDot>
      {formatLatency(seconds)}
    </Badge>
  );
});
