import { ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { resourcePath, Server } from '@data/server/server';
import { Store } from '@data/store/store';
import { addHours } from '@lib/dates/instant';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';

const TYPE = 'job-production-plan-driver-movement';
const WIRE_TYPE = 'job-production-plan-driver-movements';

/** For this many hours after its last position, a movement can still change, because phones may send positions late. */
const REFRESH_HOURS = 24;

const INCLUDES = [
  'material-sites',
  'job-site',
  'parking-sites',
  'job-production-plan-locations',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.incidents',
];

export type ShiftMovement = RecordOf<typeof TYPE>;

export interface MovementRequest {
  planId: Maybe<string>;
  shiftId: Maybe<string>;
  driverId: Maybe<string>;
  /** More records to include in the response. */
  include?: readonly string[];
  forceReload?: boolean;
}

interface MovementIds {
  jobProductionPlanId: string;
  tenderJobScheduleShiftId: string;
  driverId: string;
}

/** Loads a driver's movement on a shift, which the server calculates. In a component, use `useDriverMovement`. */
export class DriverMovementFetcher extends Service {
  /** Returns the movement from the store, if there is one. If it may be incomplete, this loads it again in the background. */
  readonly fetchTask = task(
    this,
    { policy: 'enqueue', maxConcurrency: 5 },
    function* (request: MovementRequest): Flow<ShiftMovement | undefined> {
      const { planId, shiftId, driverId } = request;
      if (!planId || !shiftId || !driverId) return undefined;

      const store = this.use(Store);
      const ids = { jobProductionPlanId: planId, tenderJobScheduleShiftId: shiftId, driverId };
      const include = uniq([...INCLUDES, ...(request.include ?? [])]).join(',');

      const held = this.heldFor(shiftId);
      if (held?.driverId !== driverId) {
        // The shift has another driver now, so the movement in the store is out of date.
        held?.unloadRecord();
        return yield* saveValues(store.create(TYPE), ids, { include });
      }

      // A movement that was calculated during the shift lacks the rest of it, however long ago that was.
      const calculatedAt = held.createdAt ?? this.use(Clock).now();
      const canChange = held.maxEventAt && calculatedAt < addHours(held.maxEventAt, REFRESH_HOURS);
      if (request.forceReload || canChange) this.refreshTask.start(held.id, ids, include);

      return held;
    },
  );

  /** Whether the store has the shift's movement, but without any positions. */
  needsReload(shiftId: Maybe<string>): boolean {
    const held = this.heldFor(shiftId);

    return !!held && !held.maxEventAt;
  }

  private heldFor(shiftId: Maybe<string>): ShiftMovement | undefined {
    return this.use(Store)
      .peekAll(TYPE)
      .find((each) => !each.isNew && each.tenderJobScheduleShiftId === shiftId);
  }

  /** Calculates a movement again. The server keeps no movements, so this creates one with the same id. */
  private readonly refreshTask = task(this, function* (id: string, ids: MovementIds, include: string): Flow {
    const relationships = {
      'job-production-plan': { data: { type: 'job-production-plans', id: ids.jobProductionPlanId } },
      'tender-job-schedule-shift': {
        data: { type: 'tender-job-schedule-shifts', id: ids.tenderJobScheduleShiftId },
      },
      driver: { data: { type: 'users', id: ids.driverId } },
    };
    const body = { data: { type: WIRE_TYPE, attributes: { id, 'bust-cache': false }, relationships } };

    try {
      const response = yield* fromPromise((signal) =>
        this.use(Server).document({
          method: 'POST',
          path: resourcePath(WIRE_TYPE),
          query: { include },
          body,
          signal,
        }),
      );
      if (response.data) this.use(Store).push(response);
    } catch (failure) {
      // The movement in the store stays as it is, so the user need not know that the refresh failed.
      if (!(failure instanceof ServerError)) throw failure;
    }
  });
}
