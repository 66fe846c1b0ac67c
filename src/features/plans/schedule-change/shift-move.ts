import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { addMinutes } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import type { ScheduleChangeEntry } from '@records/plans/changes/job-production-plan-schedule-change';

type Shift = RecordOf<'job-schedule-shift'>;

const moved = (at: Maybe<Date>, minutes: number) => at && addMinutes(at, minutes);

/** Moves a plan's live shifts without the plan. It counts from the times that it first saw, so a retry moves none twice. */
export class ShiftMove {
  readonly #origins;

  constructor(shifts: readonly Shift[]) {
    this.#origins = shifts
      .filter((shift) => !shift.cancelledAt)
      .map((shift) => {
        const { startAt, endAt, startAtMin, startAtMax } = shift;
        return { shift, startAt, endAt, startAtMin, startAtMax };
      });
  }

  preview(minutes: number): ScheduleChangeEntry[] {
    return this.#origins.map(({ startAt }) => ({
      class_name: 'JobScheduleShift',
      attribute: 'start_at',
      before: startAt?.toISOString() ?? null,
      after: moved(startAt, minutes)?.toISOString() ?? null,
    }));
  }

  *save(minutes: number): Flow {
    for (const { shift, startAt, endAt, startAtMin, startAtMax } of this.#origins) {
      yield* saveValues(shift, {
        startAt: moved(startAt, minutes),
        endAt: moved(endAt, minutes),
        startAtMin: moved(startAtMin, minutes),
        startAtMax: moved(startAtMax, minutes),
      });
    }
  }
}
