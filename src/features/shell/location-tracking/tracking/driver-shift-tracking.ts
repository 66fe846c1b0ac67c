import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { addHours, addMinutes } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import { SessionUser } from '@session/user/session-user';
import { LocationTracking } from './location-tracking';
import { isShiftActive, LEAD_MINUTES } from './tracking-rules';

/** Decides whether the user should be tracked: during a driving shift or a crew assignment. */
export class DriverShiftTracking extends Service {
  @tracked accessor activeShiftQueryFailed = false;
  @tracked accessor didDismissActiveShiftQueryFailedWarning = false;

  private readonly tracking = this.use(LocationTracking);
  /** One for each shift and assignment. Undefined until the server has responded. */
  private activityChecks?: readonly ((now: Date) => boolean)[];

  readonly dismissActiveShiftQueryFailedWarning = (): void => {
    this.didDismissActiveShiftQueryFailedWarning = true;
  };

  /** Also turns tracking off once the work is over. Run it after anything that starts or ends a shift. */
  readonly activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask = task(
    this,
    { policy: 'keepLatest' },
    function* (): Flow {
      const { tracking } = this;
      if (!tracking.isTrackable) return;

      try {
        this.activityChecks = [...(yield* this.loadShifts()), ...(yield* this.loadAssignments())];
        this.activeShiftQueryFailed = false;
        this.didDismissActiveShiftQueryFailedWarning = false;
      } catch {
        this.activeShiftQueryFailed = true;
      }

      const now = this.use(Clock).now();
      const { trackingTurnsOffAt } = tracking;
      const isPeriodOver = trackingTurnsOffAt !== null && trackingTurnsOffAt <= now;
      // If the server does not respond, the known shifts still begin and end on time.
      tracking.shouldTrackUser = this.activityChecks?.some((isActive) => isActive(now)) ?? false;

      if (tracking.shouldTrackUser) {
        if (isPeriodOver || !tracking.isTracking) yield* tracking.turnOnBothTrackingTask.perform();
      } else if (this.activityChecks && tracking.isTracking && !tracking.isOnByRequest) {
        yield* tracking.turnOffTrackingTask.perform();
      }

      yield* tracking.enforceLimits();
      tracking.sendLastPositions();
    },
  );

  private *loadShifts(): Flow<((now: Date) => boolean)[]> {
    const { isDriver, userId } = this.use(SessionUser);
    if (!isDriver) return [];

    const now = this.use(Clock).now();
    const shifts = yield* this.use(QueryAll).perform('driver-shift-tracking.tender-job-schedule-shift', {
      filter: {
        'seller-operations-contact': userId,
        'tender-type': 'BrokerTender',
        'related-tender-status': 'accepted',
        cancelled: false,
        'shift-starts-after': addHours(now, -MAX_WORK_HOURS).toISOString(),
        'shift-starts-before': addMinutes(now, LEAD_MINUTES).toISOString(),
      },
      include: 'job-schedule-shift,time-cards',
      meta: { tender_job_schedule_shift: 'calculations' },
    });

    return shifts.map((shift) => (at) => isShiftActive(shift, at));
  }

  private *loadAssignments(): Flow<((now: Date) => boolean)[]> {
    const { isLaborer, userId } = this.use(SessionUser);
    if (!isLaborer) return [];

    const resource = yield* laborerReferenceOf(this, userId);
    if (!resource) return [];

    const now = this.use(Clock).now();
    const assignments = yield* this.use(QueryAll).perform('driver-shift-tracking.labor-requirement', {
      filter: {
        resource,
        start_at_effective_max: addMinutes(now, LEAD_MINUTES).toISOString(),
        end_at_effective_min: now.toISOString(),
      },
      include: 'job-production-plan',
    });

    // A plan keeps its crew when it is called off.
    return assignments
      .filter(({ jobProductionPlan: plan }) => !plan || !isCalledOff(plan))
      .map(
        ({ endAtEffective }) =>
          (at) =>
            !endAtEffective || at < endAtEffective,
      );
  }
}
