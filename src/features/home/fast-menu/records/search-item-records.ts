import type { LinkTarget } from '@core/router/link-target';
import { belongsTo, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { isPresent, type Maybe } from '@lib/values/presence';
import { TRUCKER } from '@session/navigation/perspectives';

// The records behind a shift in the search results, with its expected loads and its link.

const FOLDER = 'quick-menu.search.item';

export class SearchItemJob extends lightCopy(FOLDER, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class SearchItemPlannedShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['expectedMaterialTransactionCount', 'expectedMaterialTransactionTons'],
  {
    meta: meta<{ time_card_status?: string }>(),
    broker: belongsTo('broker', { sync: true }),
    job: belongsTo('job', { sync: true }),
  },
) {
  get timeCardStatus(): Maybe<string> {
    return this.meta.time_card_status;
  }
}

interface Calculations {
  ready_to_work?: { miles_to_start_site?: number | null };
}

export class SearchItemShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId'],
  {
    meta: meta<{ calculations?: Calculations }>(),
    acceptedTrucker: belongsTo('trucker', { sync: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    truckerShiftSet: belongsTo('trucker-shift-set', { sync: true }),
  },
) {
  get expectedMaterialTransactionCount(): Maybe<number> {
    return this.jobScheduleShift?.expectedMaterialTransactionCount;
  }

  get expectedMaterialTransactionTons(): Maybe<number> {
    return this.jobScheduleShift?.expectedMaterialTransactionTons;
  }

  get isCheckedIn(): boolean {
    return isPresent(this.meta.calculations?.ready_to_work?.miles_to_start_site);
  }

  get link(): LinkTarget {
    return {
      to: `${TRUCKER}.shifts.show`,
      params: {
        branch_id: this.jobScheduleShift?.brokerId ?? '',
        trucker_id: this.acceptedTruckerId ?? '',
        shift_id: this.id,
      },
    };
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  broker: [],
  'job-production-plan': [],
  'trucker-shift-set': [],
  trucker: [],
  user: [],
});
