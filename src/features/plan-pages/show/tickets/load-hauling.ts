import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { Query } from '@data/server/query';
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

/** One truck's shift, with its incidents. */
export interface Hauling {
  id: string;
  shift: RecordOf<'tender-job-schedule-shift'>;
  incidents: readonly RecordOf<'incident'>[];
}

/** Loads the plan's shifts with their tickets. */
export function* loadHauling(plan: Plan): Flow<readonly Hauling['shift'][]> {
  yield* plan.reload(RESOURCES_QUERY);

  return plan.brokerShifts;
}

/** Returns the shifts that have tickets or incidents. */
export function haulingOf(
  shifts: readonly Hauling['shift'][],
  incidents: Hauling['incidents'] = [],
): readonly Hauling[] {
  return shifts
    .map((shift) => ({
      id: shift.id,
      shift,
      incidents: incidents.filter((incident) => incident.tenderJobScheduleShiftId === shift.id),
    }))
    .filter((truck) => truck.shift.materialTransactions.length + truck.incidents.length > 0);
}
