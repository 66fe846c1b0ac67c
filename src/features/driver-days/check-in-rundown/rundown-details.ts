import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';

const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';
const OFFERED_SHIFTS = 'offered-broker-tender-job-schedule-shifts';

const RUNDOWN_JOB_SCHEDULE_SHIFT_INCLUDES = [
  WORKING_SHIFT,
  `${WORKING_SHIFT}.time-cards`,
  `${WORKING_SHIFT}.time-card-pre-approval`,
  `${WORKING_SHIFT}.expected-time-of-arrivals`,
  `${WORKING_SHIFT}.trailer`,
  `${WORKING_SHIFT}.trailer.trailer-classification`,
  `${WORKING_SHIFT}.tractor`,
  'accepted-trucker',
  'accepted-driver',
  'ready-to-work',
  OFFERED_SHIFTS,
  `${OFFERED_SHIFTS}.accepted-trucker`,
  `${OFFERED_SHIFTS}.tender`,
  `${OFFERED_SHIFTS}.tender.seller`,
  'job',
  'job.job-production-plan',
  'job.job-site',
  'job.foreman',
  'job-site',
  'start-site',
];

const SHIFTS_PER_PAGE = 25;

/** After this time, a colleague may have changed the records, so they load again. */
const FRESH_FOR_MS = 5 * 60_000;

/** Loads the full records behind a rundown's rows. Records that were loaded a moment ago are not loaded again. */
export class RundownDetails extends Service {
  #loadedAt = new WeakMap<object, Date>();

  *load(shiftIds: readonly string[]): Flow<readonly RecordOf<'job-schedule-shift'>[]> {
    const ids = uniq(compact(shiftIds));
    const known = compact(ids.map((id) => this.use(Store).peek('job-schedule-shift', id)));
    const startedAt = this.use(Clock).now();
    const isFresh = (shift: object) =>
      startedAt.getTime() - (this.#loadedAt.get(shift)?.getTime() ?? 0) < FRESH_FOR_MS;
    if (known.length === ids.length && known.every(isFresh)) return known;

    const loaded = yield* this.use(QueryAll).byIds('job-schedule-shift', ids, {
      include: RUNDOWN_JOB_SCHEDULE_SHIFT_INCLUDES,
      page: { limit: SHIFTS_PER_PAGE },
      meta: {
        user: 'is_driver_on_active_shift,is_transmitting_location',
        job_schedule_shift:
          'accepted_shift_assignment,job_production_plan_job_name,job_production_plan_job_number,time_card_status',
        tender_job_schedule_shift: 'calculations',
      },
    });
    for (const shift of loaded) this.#loadedAt.set(shift, startedAt);

    return loaded;
  }

  /** Loads everything again, for the button "Refresh". */
  forget(): void {
    this.#loadedAt = new WeakMap();
  }
}
