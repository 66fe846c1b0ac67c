import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { minutesBetween } from '@lib/dates/instant';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import type { Shift } from '../frame/shift';

const FRESH_FOR_MINUTES = 15;

/** Knows a trucker's accepted shifts of a day, which tell what drivers and trailers are busy. */
export class OverlappingShiftsForShift extends Service {
  readonly #days = new Map<string, { loadedAt: Date; shifts: Set<Shift> }>();

  /** The other shifts of this shift's trucker, on its day by the device's calendar. */
  getAllForOrganization = task(this, { policy: 'enqueue' }, function* (shift: Shift): Flow<Shift[]> {
    const tender = yield* shift.load('tender');
    const trucker = tender && (yield* tender.load('seller'));
    if (!trucker || !shift.startAt) return [];

    const clock = this.use(Clock);
    const day = dayOf(shift.startAt, readersZone(clock));
    const key = `${trucker.id}/${day}`;
    let held = this.#days.get(key);

    if (!held || minutesBetween(held.loadedAt, clock.now()) >= FRESH_FOR_MINUTES) {
      const loadedAt = clock.now();
      const shifts = yield* this.use(QueryAll).perform('tender-job-schedule-shift', {
        filter: {
          trucker: trucker.id,
          'active-as-of': [startOfDay, endOfDay]
            .map((end) => end(day, readersZone(clock)).toISOString())
            .join(','),
          cancelled: false,
          'related-tender-status': 'accepted',
          'not-id': shift.id,
        },
        include: 'trailer,seller-operations-contact',
      });

      held = { loadedAt, shifts: new Set(shifts) };
      this.#days.set(key, held);
    }

    // The request leaves this shift out, but it makes its own driver busy for the day's other shifts.
    held.shifts.add(shift);
    return [...held.shifts].filter((other) => other !== shift && !other.cancelledAt);
  });
}
