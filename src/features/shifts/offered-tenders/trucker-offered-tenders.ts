import { cached } from '@core/reactive/cached';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { addDays, dayOf, startOfDay } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { isWithdrawn } from '@records/tenders/open-shifts';
import type { OfferedTender } from './records/offered-tender';

export const OFFERED_TENDER = 'trucker-offered-tenders.broker-tender';

const INCLUDES = [
  'buyer',
  'seller',
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.job-schedule-shift',
  'tender-job-schedule-shifts.lineup-trailer-classification',
  'job',
  'job.job-production-plan',
  'job.job-production-plan.job-production-plan-material-types',
  'job.job-production-plan.job-production-plan-material-types.material-type',
  'job.job-production-plan.job-production-plan-material-types.material-site',
  'job.material-types',
  'job.customer',
  'job.job-site',
  'job.trailer-classifications',
];

/** The offers that truckers have not answered yet. They live in the store, so every screen sees the same ones. */
export class TruckerOfferedTenders extends Service {
  @cached get allOfferedTenders(): OfferedTender[] {
    return this.use(Store)
      .peekAll(OFFERED_TENDER)
      .filter((tender) => tender.status === 'offered' && !isWithdrawn(tender));
  }

  fetchOfferedTendersTask = task(this, { policy: 'drop' }, function* (truckerId?: string): Flow {
    const clock = this.use(Clock);
    const weekAgo = startOfDay(addDays(dayOf(clock.now(), readersZone(clock)), -7), readersZone(clock));

    const returned = yield* this.use(QueryAll).perform(OFFERED_TENDER, {
      filter: { status: 'offered', start_at_min: weekAgo.toISOString(), seller: truckerId },
      sort: '-created-at',
      include: INCLUDES,
    });

    const shown = this.allOfferedTenders.filter((tender) => !truckerId || tender.truckerId === truckerId);
    yield* rereadOthers({ shown, returned }, (ids) => this.use(QueryAll).byIds(OFFERED_TENDER, ids));
  });
}
