import { useApp, useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { DriverMovementChart } from '@features/driver-movement/chart/driver-movement-chart';
import { DriverDayMovement } from '@features/driver-movement/tracks/driver-day-movement';
import { DriverMovementFetcher } from '@features/driver-movement/tracks/driver-movement-fetcher';
import { MovementMap } from '@features/driver-movement/tracks/movement-map';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { NativeAppUpdateChecker } from '@features/shell/native-app-releases/native-app-update-checker';
import { SiteEventRow } from '@features/shifts/site-events/site-event-row';
import { SiteEventsFetcher } from '@features/shifts/site-events/site-events-fetcher';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { PhoneLink } from '@ui/rights/phone-link';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useHidden } from '../display-settings';
import type { StatusShift } from '../records/status-shift';
import { DayProgress } from './day-progress';
import type { EntryProps } from './driver-row';

const NO_POSITIONS = { isCompact: true, title: 'No positions have been recorded' };

/** Shows everything about one driver's day, below the driver's row. */
export const DriverDetails = observer(function DriverDetails({ entry, board }: EntryProps) {
  const app = useApp();
  const { status } = board;
  const isMapHidden = useHidden('isHidingMap');
  const { truckerShiftSet: day, shifts } = entry;
  const driver = day?.driver ?? shifts[0]?.sellerOperationsContact;

  const siteEvents = useComputedTask([day?.id, status.tick], function* ([id]) {
    return id
      ? yield* app
          .use(SiteEventsFetcher)
          .fetchTask.perform({ 'driver-day': id }, ['tender-job-schedule-shift.trucker-shift-set'])
      : [];
  });
  const current = entry.currentShiftAt(status.tick);

  // Each driver has a task of their own, so that an error never shows under another driver.
  const refreshTask = useTask({ captureErrors: true }, function* () {
    if (day) yield* status.refreshDriverDay(day);
  });

  function refresh() {
    refreshTask.start();
    siteEvents.retry();
  }

  return (
    <div className="divide-y border-t bg-sunken/40">
      <CardBody className="flex flex-wrap items-center gap-2">
        <PhoneLink person={driver} truckerId={day?.truckerId} />
        {driver && app.use(NativeAppUpdateChecker).hasOldApp(driver) && (
          <Badge tone="yellow">Has an old app</Badge>
        )}
        <span className="grow" />
        <Btn size="sm" icon="refresh" isPending={refreshTask.isRunning} onClick={refresh}>
          Refresh
        </Btn>
        {day && (
          <BtnLinkTo size="sm" to="~driver-days.show" params={{ trucker_shift_set_id: day.id }}>
            Open Driver Day
          </BtnLinkTo>
        )}
      </CardBody>
      <ServerErrors errors={refreshTask.serverErrors} onRetry={refresh} className="m-gutter" />

      {current && (
        <DayProgress entry={entry} board={board} shift={current} siteEvents={siteEvents.value ?? []} />
      )}
      <Loaded from={siteEvents}>
        {(events) => shifts.map((shift) => <ShiftSection key={shift.id} shift={shift} events={events} />)}
      </Loaded>
      {!isMapHidden && <DayMap entry={entry} asOf={[status.tick, refreshTask.performCount]} />}
      {day && (
        <CardBody>
          <CommentThread on={day} />
        </CardBody>
      )}
    </div>
  );
});

interface ShiftProps {
  shift: StatusShift;
  events: readonly RecordOf<'site-event'>[];
}

/** A shift's job, what was recorded at its sites, and on request how the truck moved between them. */
const ShiftSection = observer(function ShiftSection({ shift, events }: ShiftProps) {
  const formatRange = useFormatRange();
  const [isShowingMovement, setIsShowingMovement] = useState(false);
  const { job, jobScheduleShift: planned } = shift;
  const timeZone = zoneOf(shift);
  const sites = compact([planned?.jobSite, ...(job?.materialSites ?? [])]);
  const ofShift = sortBy(
    events.filter(({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId === shift.id),
    'eventAt',
  );
  const span = formatRange(shift.startAt, planned?.endAt, { timeZone });

  return (
    <section aria-label={formatJobLabel(shift.jobProductionPlan)}>
      <CardBody className="grid grid-cols-1 gap-3">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p className="min-w-0 font-medium wrap-anywhere">
            {formatJobLabel(shift.jobProductionPlan)} <span className="text-ink-muted">{span}</span>
          </p>
          <Btn
            size="sm"
            aria-expanded={isShowingMovement}
            onClick={() => setIsShowingMovement(!isShowingMovement)}
          >
            {isShowingMovement ? 'Hide Movement' : 'Show Movement'}
          </Btn>
        </div>
        {ofShift.length > 0 && (
          <ul aria-label="Site events" className="grid grid-cols-1 gap-x-6 gap-y-1.5 sm:grid-cols-2">
            {ofShift.map((event) => (
              <SiteEventRow key={event.id} event={event} sites={sites} timeZone={timeZone} />
            ))}
          </ul>
        )}
        {isShowingMovement && <Movement shift={shift} />}
      </CardBody>
    </section>
  );
});

const Movement = observer(function Movement({ shift }: { shift: StatusShift }) {
  const loading = useDriverMovement({
    planId: shift.jobProductionPlan?.id,
    driverId: shift.driverId,
    shiftId: shift.id,
    include: ['job-production-plan'],
  });

  return (
    <Loaded from={loading} empty={NO_POSITIONS}>
      {(movement) =>
        movement.relativeLocationValues.length > 0 ? (
          <DriverMovementChart movement={movement} isReadOnly />
        ) : (
          <EmptyState {...NO_POSITIONS} />
        )
      }
    </Loaded>
  );
});

interface DayMapProps extends Pick<EntryProps, 'entry'> {
  /** When one of these values changes, the route loads again. */
  asOf: readonly unknown[];
}

/** The truck's route over the whole day. */
const DayMap = observer(function DayMap({ entry: { driverId, shifts }, asOf }: DayMapProps) {
  const fetcher = useService(DriverMovementFetcher);
  const shiftIds = shifts.map(({ id }) => id);

  const loaded = useComputedTask([driverId, ...shiftIds, ...asOf], () =>
    DriverDayMovement.load(
      fetcher,
      driverId,
      shiftIds,
      shifts.map(({ jobProductionPlan }) => jobProductionPlan?.id),
    ),
  );

  return (
    <Loaded from={loaded}>
      {(movement) =>
        movement.minEventAt ? <MovementMap movement={movement} /> : <EmptyState {...NO_POSITIONS} />
      }
    </Loaded>
  );
});
