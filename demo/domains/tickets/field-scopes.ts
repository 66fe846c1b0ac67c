import type { Row } from '@demo/database/row';
import { endpoint } from '@demo/engine/endpoint';
import { notFound } from '@demo/engine/refusal';
import { isSkewedFrom } from './placing';

const TYPE = 'material-transaction-field-scopes';

/** Created scopes begin far above the tickets' ids, because a ticket's own scope has the id of the ticket. */
const FIRST_CREATED_ID = 10_000_000;

function choicesOn(shifts: readonly Row[], ticket?: Row) {
  const plans = shifts.flatMap((shift) => shift.many('job-schedule-shift.job.job-production-plan'));
  const reach = (planPath: string, ticketPath: string) => [
    ...(ticket?.many(ticketPath) ?? []),
    ...plans.flatMap((plan) => plan.many(planPath)),
  ];

  const sites = [
    ...new Set([
      ...reach('job-production-plan-material-sites.material-site', 'material-site'),
      ...reach('job-site', 'trip.destination'),
    ]),
  ];

  return {
    origins: sites,
    destinations: sites,
    'material-types': [
      ...new Set(reach('job-production-plan-material-types.material-type', 'material-type')),
    ],
  };
}

/** Returns the shifts that a ticket may belong to: its own, and that day's working shifts on the plans that haul from its site. */
function likelyShiftsOf(ticket: Row): Row[] {
  const shifts = ticket
    .many(
      'material-site.job-production-plan-material-sites.job-production-plan.job-schedule-shifts.accepted-broker-tender-job-schedule-shift',
    )
    .filter(
      (shift) =>
        !shift.get('cancelled-at') &&
        shift.text('start-at') <= ticket.text('transaction-at') &&
        !isSkewedFrom(shift, ticket),
    );

  return [...new Set([...ticket.many('tender-job-schedule-shift'), ...shifts])];
}

export const ticketScope = endpoint('GET', `/v1/${TYPE}/:id`, ({ db, params: { id = '' }, respondWith }) => {
  const ticket = db.find('material-transactions', id);
  if (!ticket) throw notFound(`There is no ticket ${id}.`);

  const scope = db.find(TYPE, id) ?? db.add(TYPE, { id });
  return respondWith(
    scope.set({
      'tender-job-schedule-shifts': likelyShiftsOf(ticket),
      ...choicesOn(ticket.many('tender-job-schedule-shift'), ticket),
    }),
  );
});

export const shiftScope = endpoint('POST', `/v1/${TYPE}`, ({ db, body, respondWith }) => {
  const { data } = body as { data: { relationships: Record<string, { data: { id: string }[] }> } };
  const shifts = (data.relationships['tender-job-schedule-shifts']?.data ?? []).map(({ id }) =>
    db.get('tender-job-schedule-shifts', id),
  );

  return respondWith(
    db.add(TYPE, {
      id: FIRST_CREATED_ID + db.all(TYPE).length,
      'tender-job-schedule-shifts': shifts,
      ...choicesOn(shifts),
    }),
  );
});
