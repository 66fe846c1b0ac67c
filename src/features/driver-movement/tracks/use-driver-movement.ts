import { computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { type MovementRequest, DriverMovementFetcher, type ShiftMovement } from './driver-movement-fetcher';

const MAX_FAILURES = 3;
const RETRY_PAUSE = 5000;

/** The records that a ticket's pages include when they load the movement of its shift. */
export const TICKET_MOVEMENT_INCLUDES = [
  'job-production-plan',
  'job-production-plan.job-site',
  'job-production-plan.job-production-plan-material-sites',
  'job-production-plan.job-production-plan-material-sites.material-site',
  'time-card',
];

interface Props extends Omit<MovementRequest, 'forceReload'> {
  /** A page that polls passes the time of its last poll here. The movement is then loaded again each time. */
  asOf?: number;
}

/** Loads a shift's movement. If an id changes, it loads the new one. Without a driver, it sends no request. */
export function useDriverMovement(request: Props): Loadable<ShiftMovement> {
  return useViewState(MovementLoader, request);
}

class MovementLoader extends ViewState<Props> implements Loadable<ShiftMovement> {
  /** The number of failures since the component appeared, including those of shifts that it showed earlier. */
  #failureCount = 0;

  readonly #loading = computedTask(
    this,
    () => [this.props.planId, this.props.shiftId, this.props.driverId, this.props.asOf],
    () => this.load(),
  );

  /** The movement, if it belongs to the shift and the driver that the component shows now. */
  get value(): ShiftMovement | undefined {
    const { shiftId, driverId } = this.props;
    const movement = this.#loading.value;

    return movement?.tenderJobScheduleShiftId === shiftId && movement?.driverId === driverId
      ? movement
      : undefined;
  }

  get isLoading() {
    const { isLoading, isComputing, value: last } = this.#loading;

    return isLoading || (isComputing && last !== this.value);
  }

  get errors() {
    return this.#loading.errors;
  }

  readonly retry = () => this.#loading.retry();

  private *load(): Flow<ShiftMovement | undefined> {
    const { planId, shiftId, driverId, include } = this.props;
    if (!driverId || !planId) return undefined;

    const fetcher = this.use(DriverMovementFetcher);

    for (;;) {
      const movement = yield* fetcher.fetchTask.perform({
        planId,
        shiftId,
        driverId,
        include,
        forceReload: fetcher.needsReload(shiftId),
      });
      if (movement || ++this.#failureCount >= MAX_FAILURES) return movement;

      yield* sleep(RETRY_PAUSE);
    }
  }
}
