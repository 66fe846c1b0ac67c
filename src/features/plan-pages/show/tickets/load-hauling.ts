import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import type { Plan } from '@features/plans/frame/plan';
import type { Ticket } from '@features/tickets/statuses/ticket-status';

const TICKET_INCLUDES = [
  'material-type',
  { 'material-site': ['material-supplier'], trip: ['tender-job-schedule-shift', 'origin', 'destination'] },
  'file-attachments',
  'source',
  'material-unit-of-measure-quantities.unit-of-measure',
  'material-transaction-cost-code-allocation',
];

const RESOURCES_QUERY: Query = {
  include: [
    {
      'tender-job-schedule-shifts': [
        'accepted-trucker',
        'seller-operations-contact',
        'tender',
        { 'material-transactions': TICKET_INCLUDES },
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

/** Loads the plan's shifts with their tickets, and the plan's tickets that have no shift, such as those of an unmanaged job. */
export function* loadHauling(plan: Plan): Flow<readonly Hauling['shift'][]> {
  yield* plan.reload(RESOURCES_QUERY);
  const { brokerShifts } = plan;
  // Not everybody who may see the shifts may see the other tickets.
  yield* orIfRefused(loadOtherTickets(plan, brokerShifts), undefined);

  return brokerShifts;
}

function* loadOtherTickets(plan: Plan, shifts: readonly Hauling['shift'][]): Flow {
  const ofShifts = new Set(shifts.flatMap((shift) => shift.materialTransactions));
  const others = (yield* plan.load('materialTransactions')).filter((ticket) => !ofShifts.has(ticket));

  yield* plan.use(QueryAll).byIds(
    'material-transaction',
    others.map(({ id }) => id),
    { include: TICKET_INCLUDES },
  );
}

export function ticketsOf(plan: Plan, shifts: readonly Hauling['shift'][]): Ticket[] {
  return [
    ...new Set([...shifts.flatMap((shift) => shift.materialTransactions), ...plan.materialTransactions]),
  ];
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
