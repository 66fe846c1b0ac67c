import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';

const INCLUDES: IncludeTree = [
  'subject',
  'created-by',
  {
    'tender-job-schedule-shift': [
      'accepted-trucker',
      { 'broker-tender': ['trucker'] },
      'seller-operations-contact',
    ],
  },
  { 'job-production-plan': [{ customer: ['broker'] }] },
];

/** Loads a plan's incidents, except overloads. */
export function* loadPlanIncidents(queryAll: QueryAll, planId: string): Flow<RecordOf<'incident'>[]> {
  const incidents = yield* queryAll.perform('incident', {
    filter: { 'job-production-plan': planId, status: 'open,closed,processing,parked' },
    include: INCLUDES,
  });

  return incidents.filter(({ kind }) => kind !== 'overloading');
}
