import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { sortByDate } from '@lib/dates/compare-dates';
import { loadAcceptedShifts } from './load-accepted-shifts';

type TenderShift = RecordOf<'tender-job-schedule-shift'>;

export const SHIFT_FLAGS = [
  {
    name: 'truckerCanCreateMaterialTransactions',
    label: 'Trucker enters tickets',
    failure: 'Error Toggling Trucker Can Create Material Transactions. Please retry again.',
  },
  {
    name: 'disablePreStartNotifications',
    label: 'No pre-start notifications',
    failure: 'Error Enabling/Disabling Pre Start Notifications. Please retry again.',
  },
] as const;

export type ShiftFlag = (typeof SHIFT_FLAGS)[number];

/** Loads the shifts that truckers have accepted, and switches their two flags. */
export class AcceptedShifts extends ViewState<{ plan: RecordOf<'job-production-plan'> }> {
  @tracked accessor failedOperation: string | undefined;

  readonly load = computedTask(
    this,
    () => this.props.plan,
    function* (plan): Flow<readonly TenderShift[]> {
      const ids = (yield* loadAcceptedShifts(plan)).map(({ id }) => id);
      if (ids.length === 0) return [];

      return yield* this.use(QueryAll).perform('tender-job-schedule-shift', {
        filter: { id: ids.join(',') },
        sort: 'start-at',
        include: [
          'tractor',
          'trailer',
          'service-events',
          'time-cards',
          'seller-operations-contact',
          'job-schedule-shift',
          {
            'job-schedule-shift': [
              'start-site',
              'accepted-broker-tender-job-schedule-shift',
              'accepted-customer-tender-job-schedule-shift',
            ],
          },
        ],
        meta: {
          tender_job_schedule_shift: 'calculations',
          job_schedule_shift: 'accepted_shift_assignment,time_card_status',
        },
      });
    },
  );

  get shifts(): TenderShift[] {
    return this.load.isLoaded ? sortByDate(this.props.plan.brokerShiftsAccepted, 'startAt') : [];
  }

  readonly toggleTask = task(
    this,
    { captureErrors: { prefix: 'toggling' } },
    function* (shift: TenderShift, { name, failure }: ShiftFlag): Flow {
      try {
        yield* saveValues(shift, { [name]: !shift[name] });
      } catch (refusal) {
        this.failedOperation = failure;
        throw refusal;
      }
    },
  );

  readonly bulkUpdateShifts = task(
    this,
    { policy: 'enqueue' },
    function* ({ name }: ShiftFlag, value: boolean): Flow {
      yield* trySave(this.shifts, { [name]: value });
    },
  );
}
