import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { addHours, addMinutes } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import { SessionUser } from '@session/user/session-user';
import { LocationTracking } from './location-tracking';
import { isShiftActive, LEAD_MINUTES } from './tracking-rules';

/** Decides whether the user ought to be tracked: during a driving shift or a crew assignment. */
export class DriverShiftTracking extends Service {
  @tracked accessor activeShiftQueryFailed = false;
  @tracked accessor didDismissActiveShiftQueryFailedWarning = false;

  private readonly tracking = this.use(LocationTracking);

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
        tracking.shouldTrackUser = (yield* this.hasActiveShift()) || (yield* this.hasActiveAssignment());
        this.activeShiftQueryFailed = false;
        this.didDismissActiveShiftQueryFailedWarning = false;
      } catch {
        this.activeShiftQueryFailed = true;
      }

      const { trackingTurnsOffAt } = tracking;
      const isPeriodOver = trackingTurnsOffAt !== null && trackingTurnsOffAt <= this.use(Clock).now();

      if (this.activeShiftQueryFailed) {
        // Without a response things stay as they are, but not for ever.
        if (isPeriodOver) tracking.shouldTrackUser = false;
      } else if (tracking.shouldTrackUser) {
        if (isPeriodOver || !tracking.isTracking) yield* tracking.turnOnBothTrackingTask.perform();
      } else if (tracking.isTracking && !tracking.isOnByRequest) {
        yield* tracking.turnOffTrackingTask.perform();
      }

      yield* tracking.enforceLimits();
    },
  );

  private *hasActiveShift(): Flow<boolean> {
    const { isDriver, userId } = this.use(SessionUser);
    if (!isDriver) return false;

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

    return shifts.some((shift) => isShiftActive(shift, now));
  }

  private *hasActiveAssignment(): Flow<boolean> {
    const { isLaborer, userId } = this.use(SessionUser);
    if (!isLaborer) return false;

    const resource = yield* laborerReferenceOf(this, userId);
    if (!resource) return false;

    const now = this.use(Clock).now();
    const assignments = yield* this.use(QueryAll).perform('driver-shift-tracking.labor-requirement', {
      filter: {
        resource,
        start_at_effective_max: addMinutes(now, LEAD_MINUTES).toISOString(),
        end_at_effective_min: now.toISOString(),
      },
    });

    return assignments.length > 0;
  }
}
