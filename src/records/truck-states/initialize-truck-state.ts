import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { Clock } from '@platform/clock/clock';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { loadHauledShift } from './load-hauled-shift';
import type { PacedPlan } from './shift-end-estimate';
import type { TimeBetweenTransactions } from './truck-cycles';
import { truckStateLog } from './truck-state-log';

/**
 * Loads a working shift's tickets, and works out what its truck did all day. Without a finished time card, the day lasts until
 * now or longer. An error is reported and returns undefined, so the other trucks still show.
 */
export function* initializeTruckState(
  shift: RecordOf<'tender-job-schedule-shift'>,
  plan: PacedPlan,
  timeBetweenTransactions: TimeBetweenTransactions,
): Flow<ReturnType<typeof truckStateLog> | undefined> {
  try {
    const hauled = yield* loadHauledShift(shift);
    if (!hauled) return undefined;

    const isFinished = (yield* shift.load('timeCards')).some(({ isNew, endAt }) => !isNew && endAt);
    const now = shift.use(Clock).now();
    const impliedEndAt = isFinished || hauled.impliedEndAt < now ? hauled.impliedEndAt : now;

    return truckStateLog({ ...hauled, impliedEndAt }, plan, timeBetweenTransactions);
  } catch (failure) {
    shift
      .use(ErrorReports)
      .error(`tender-job-schedule-shift-model - initializeTruckState - ${String(failure)}`);

    return undefined;
  }
}
