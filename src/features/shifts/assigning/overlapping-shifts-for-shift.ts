import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { secondsBetween } from '@lib/dates/instant';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import type { Shift } from '../frame/shift';

/** Ten seconds are enough for all parts of one dialog to share a load. After that, new bookings of colleagues must show. */
const CURRENT_FOR_SECONDS = 10;

/** Knows a trucker's accepted shifts of a day, which tell what drivers and trailers are busy. */
export class OverlappingShiftsForShift extends Service {
  readonly #days = new Map<string, { loadedAt: Date; shifts: Set<Shift> }>();

  /** The other shifts of this shift's trucker, on its day by the device's calendar. */
  getAllForOrganization = task(this, { policy: 'enqueue' }, function* (shift: Shift): Flow<Shift[]> {
    const tender = yield* shift.load('tender');
    const trucker = tender && (yield* tender.load('seller'));
    if (!trucker || !shift.startAt) return [];

    const shifts = yield* this.shiftsAround(trucker.id, shift.startAt, shift.id);
    // The request leaves this shift out, but it makes its own driver busy for the day's other shifts.
    shifts.add(shift);
    return [...shifts].filter((other) => other !== shift && !other.cancelledAt);
  });

  /** Everything that a trucker has accepted for the day of a shift which it is yet to accept. */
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
    const loadedAt = clock.now();
    const day = dayOf(startAt, readersZone(clock));
    const key = `${truckerId}/${day}`;
    const held = this.#days.get(key);
    if (held && secondsBetween(held.loadedAt, loadedAt) < CURRENT_FOR_SECONDS) return held.shifts;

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
    this.#days.set(key, { loadedAt, shifts });
    return shifts;
  }
}
