import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { TRUCKER_SHIFT_SET_INCLUDES, TRUCKER_SHIFT_SET_SHOW_INCLUDES } from './trucker-shift-set';

/** Returns the driver day of a working shift, with its time cards and the details of its shortfall. */
export function* findDriverDay(app: App, shiftId: string): Flow<RecordOf<'trucker-shift-set'> | undefined> {
  const days = yield* app.use(QueryAll).perform('trucker-shift-set', {
    filter: { shifts: shiftId },
    include: [...TRUCKER_SHIFT_SET_INCLUDES, ...TRUCKER_SHIFT_SET_SHOW_INCLUDES],
    meta: {
      trucker_shift_set: 'shortfall_calculation_details',
      time_card: 'current_user_can_update_time_card',
      tender_job_schedule_shift: 'calculations',
    },
  });

  if (days.length > 1) app.use(ErrorReports).error(`Got more than one driver day for shift ${shiftId}`);

  return days[0];
}
