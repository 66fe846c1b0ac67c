import type { Row } from '@demo/database/row';
import { endpoint } from '@demo/engine/endpoint';
import { notFound } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { seed } from '@demo/engine/seed';
import { planInspectorsSeed } from '../plans/inspectors.seed';
import { tonsOfTickets } from './tickets';

const TYPE = 'job-production-plan-inspectable-summaries';
const DAYS_LISTED = 8;
const SHIFT = 'tender-job-schedule-shift';

const planOf = (summary: Row): Row | undefined => summary.db.find('job-production-plans', summary.id);

const fromPlan = (key: string) => (summary: Row) => planOf(summary)?.get(key) ?? null;
const nameOf = (path: string, key: string) => (summary: Row) => planOf(summary)?.one(path)?.text(key) ?? null;

function entryOf(ticket: Row) {
  const shift = ticket.one(SHIFT);

  return {
    material_transaction_id: Number(ticket.id),
    transaction_at: ticket.text('transaction-at'),
    status: ticket.text('status'),
    is_voided: ticket.flag('is-voided'),
    trucker_company_name: shift?.one('accepted-trucker')?.text('company-name') ?? null,
    trailer_number: shift?.one('trailer')?.text('number') ?? null,
    tractor_number: shift?.one('tractor')?.text('number') ?? null,
    origin_type: ticket.one('trip.origin')?.is('job-sites') ? 'JobSite' : 'MaterialSite',
    origin_name: ticket.one('trip.origin')?.text('name') ?? null,
    material_type_display_name: ticket.one('material-type')?.text('display-name') ?? null,
    tons: tonsOfTickets([ticket]).toFixed(2),
  };
}

/** A developer's plans as their inspectors see them. Each has its plan's id. */
export const inspectableSummaries = resource(TYPE, {
  isVisible: (summary) => planOf(summary) !== undefined,
  filters: {
    developer: (summary, { names }) => names(planOf(summary)?.one('developer')),
    project: (summary, { names }) => names(planOf(summary)?.one('project')),
    'job-number': (summary, { text }) =>
      (planOf(summary)?.text('job-number') ?? '').toLowerCase().includes(text.toLowerCase()),
    'ticket-number': (summary, { text }) =>
      (planOf(summary)?.many('material-transactions') ?? []).some(
        (ticket) => ticket.text('ticket-number') === text,
      ),
  },
  computed: {
    'developer-id': (summary) => planOf(summary)?.one('developer')?.id ?? null,
    'customer-company-name': nameOf('customer', 'company-name'),
    'planner-name': nameOf('planner', 'name'),
    'job-site-name': nameOf('job-site', 'name'),
    'job-site-time-zone-id': fromPlan('time-zone-id'),
    'start-on': fromPlan('start-on'),
    'start-time': fromPlan('start-time'),
    'job-name': fromPlan('job-name'),
    'job-number': fromPlan('job-number'),
    'is-material-transaction-inspection-enabled': () => true,
    'current-user-can-inspect': () => true,
    'current-user-can-show-plan': () => false,
    'material-transactions': (summary) => (planOf(summary)?.many('material-transactions') ?? []).map(entryOf),
  },
});

/** Creates the summary on the first request, because a plan can be added at any time. */
export const inspectableSummary = endpoint(
  'GET',
  `/v1/${TYPE}/:id`,
  ({ db, params: { id = '' }, respondWith }) => {
    if (!db.find('job-production-plans', id)) throw notFound(`There is no plan ${id}.`);

    return respondWith(db.find(TYPE, id) ?? db.add(TYPE, { id }));
  },
);

export const inspectableSummariesSeed = seed(
  'inspectable-summaries',
  [planInspectorsSeed],
  ({ db, calendar }) => {
    const firstDay = calendar.day(-DAYS_LISTED);

    for (const plan of db.all('job-production-plans'))
      if (plan.one('developer') && plan.text('start-on') >= firstDay) db.add(TYPE, { id: plan.id });
  },
);
