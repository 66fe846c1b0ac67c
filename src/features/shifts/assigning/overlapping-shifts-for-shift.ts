import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { secondsBetween } from '@lib/dates/instant';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import type { Shift } from '../frame/shift';

/**
 * Three seconds are enough for all parts of one dialog to share a load. After that, new bookings of colleagues must show: in the
 * morning rush, two dispatchers pick the same driver within seconds.
 */
const CURRENT_FOR_SECONDS = 3;

/** Knows a trucker's accepted shifts of a day, which tell what drivers and trailers are busy. */
export class OverlappingShiftsForShift extends Service {
  readonly #loadsByTruckerAndDay = new Map<string, { loadedAt: Date; shifts: Set<Shift> }>();

  /** Returns the trucker's other shifts on the shift's day, in the device's time zone. */
  getAllForOrganization = task(this, { policy: 'enqueue' }, function* (shift: Shift): Flow<Shift[]> {
    const tender = yield* shift.load('tender');
    const trucker = tender && (yield* tender.load('seller'));
    if (!trucker || !shift.startAt) return [];

    const shifts = yield* this.shiftsAround(trucker.id, shift.startAt, shift.id);
    // The response leaves out this shift. The others need it, because its driver is busy for them.
    shifts.add(shift);
    return [...shifts].filter((other) => other !== shift && !other.cancelledAt);
  });

  /** Returns the shifts that a trucker has accepted on the day of a shift that is still on offer. */
  readonly getAllForTrucker = task(
    this,
    { policy: 'enqueue' },
    function* (truckerId: string, startAt: Date): Flow<Shift[]> {
      const shifts = yield* this.shiftsAround(truckerId, startAt);
      return [...shifts].filter(({ cancelledAt }) => !cancelledAt);
    },
  );

  private *shiftsAround(truckerId: string, startAt: Date, exceptId?: string): Flow<Set<Shift>> {
    const clock = this.use(Clock);
    const day = dayOf(startAt, readersZone(clock));
    const key = `${truckerId}/${day}`;
    const lastLoad = this.#loadsByTruckerAndDay.get(key);
    if (lastLoad && secondsBetween(lastLoad.loadedAt, clock.now()) < CURRENT_FOR_SECONDS)
      return lastLoad.shifts;

    const loaded = yield* this.use(QueryAll).perform('tender-job-schedule-shift', {
      filter: {
        trucker: truckerId,
        'active-as-of': [startOfDay, endOfDay]
          .map((end) => end(day, readersZone(clock)).toISOString())
          .join(','),
        cancelled: false,
        'related-tender-status': 'accepted',
        'not-id': exceptId,
      },
      include: 'trailer,seller-operations-contact',
    });

    const shifts = new Set(loaded);
    this.#loadsByTruckerAndDay.set(key, { loadedAt: clock.now(), shifts });
    return shifts;
  }
}
