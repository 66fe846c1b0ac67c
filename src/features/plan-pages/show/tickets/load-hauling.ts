import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { loadPlanIncidents } from '@features/plans/broadcasts/load-plan-incidents';
import type { Plan } from '@features/plans/frame/plan';

const RESOURCES_QUERY: Query = {
  include: [
    {
      'tender-job-schedule-shifts': [
        'accepted-trucker',
        'seller-operations-contact',
        'tender',
        {
          'material-transactions': [
            'material-type',
            { 'material-site': ['material-supplier'] },
            { trip: ['tender-job-schedule-shift', 'origin', 'destination'] },
            'file-attachments',
            'source',
            'material-unit-of-measure-quantities.unit-of-measure',
            'material-transaction-cost-code-allocation',
          ],
        },
        { 'job-schedule-shift.job': ['customer', 'job-production-plan'] },
        'job-schedule-shift.accepted-customer-tender-job-schedule-shift',
      ],
    },
  ],
  meta: { tender_job_schedule_shift: 'calculations', job_schedule_shift: 'accepted_shift_assignment' },
};

/** A truck's day. */
export interface Hauling {
  id: string;
  shift: RecordOf<'tender-job-schedule-shift'>;
  /** Undefined where they could not be loaded. */
  incidents: readonly RecordOf<'incident'>[] | undefined;
}

/** The shifts of a plan that have hauled something or met with an incident. */
export function* loadHauling(plan: Plan): Flow<readonly Hauling[]> {
  yield* plan.reload(RESOURCES_QUERY);
  const incidents = yield* orIfFailed(loadPlanIncidents(plan.use(QueryAll), plan.id), undefined);

  return plan.brokerShifts
    .map((shift) => ({
      id: shift.id,
      shift,
      incidents: incidents?.filter((incident) => incident.tenderJobScheduleShiftId === shift.id),
    }))
    .filter((truck) => truck.shift.materialTransactions.length + (truck.incidents?.length ?? 0) > 0);
}
