import type { ErrorObject } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import { uniq } from '@lib/lists/uniq';

export type Requisition = RecordOf<'shift-time-card-requisition'>;

export interface RequisitionCallbacks {
  /** Called when the server has accepted the request. A button calls it again when the card has been created or has failed. */
  onSuccess?: (requisition: Requisition) => void;
  /** Called when the server has refused the request. */
  onError?: (errors: readonly ErrorObject[]) => void;
}

const TYPE = 'shift-time-card-requisition';
const INCLUDE = 'created-by,tender-job-schedule-shift,time-card';
const MAX_CONCURRENT_LOOKUPS = 5;

/** Requests that the server make a shift's time card. */
export class Requisitions extends Service {
  /** Runs only a few loads at a time, because a page may have a hundred of these buttons. */
  readonly findExistingTask = task(
    this,
    { policy: 'enqueue', maxConcurrency: MAX_CONCURRENT_LOOKUPS },
    function* (shiftId: string): Flow {
      yield* this.use(QueryAll).perform(TYPE, {
        filter: { tender_job_schedule_shift: shiftId },
        sort: '-created-at',
        include: INCLUDE,
      });
    },
  );

  createRequisition(shiftId: string): Run<Requisition> {
    return saveValues(
      this.use(Store).create(TYPE),
      { tenderJobScheduleShiftId: shiftId },
      { include: INCLUDE },
    );
  }

  /** Returns the newest requisition in the store. Load them first. */
  newestOf(shiftId: string): Requisition | undefined {
    const ofShift = this.use(Store)
      .peekAll(TYPE)
      .filter((requisition) => !requisition.isNew && requisition.tenderJobScheduleShiftId === shiftId);

    return sortByDate(ofShift, 'createdAt').at(-1);
  }
}

/** Returns each error message once, with all items that it concerns. */
export function mergeFulfillmentErrors(
  requisitions: readonly Pick<Requisition, 'fulfillmentErrorMessages'>[],
): Map<string, string[]> {
  const merged = new Map<string, string[]>();

  for (const { fulfillmentErrorMessages } of requisitions) {
    for (const [topic, items] of Object.entries(fulfillmentErrorMessages ?? {}))
      merged.set(topic, uniq([...(merged.get(topic) ?? []), ...items.map(String)]));
  }

  return merged;
}
