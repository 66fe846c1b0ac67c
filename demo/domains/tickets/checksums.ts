import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { tonsOfTickets } from './tickets';

const SHIFT = 'tender-job-schedule-shift';
const ticketsFrom = (site: Row) => site.db.where('material-transactions', { 'material-site': site });
const numbersOf = (plan: Row) => splitCommaList(plan.text('raw-job-number') || plan.text('job-number'));

function jobNumberOf(ticket: Row): string {
  const source = ticket.one('source');
  return source?.is('raw-material-transactions') ? source.text('ticket-job-number') : '';
}

function rawDataOf(ticket: Row): Record<string, string> | undefined {
  const source = ticket.one('source');
  return source?.is('raw-material-transactions')
    ? (source.get('raw-data') as Record<string, string>)
    : undefined;
}

function rowOf(ticket: Row) {
  const raw = rawDataOf(ticket);
  const shift = ticket.one(SHIFT);

  return {
    ticket_number: ticket.text('ticket-number'),
    truck_name: raw?.truck_id ?? null,
    trip_origin_name: ticket.one('material-site')?.text('name') ?? null,
    material_name: raw?.material_description ?? null,
    tonnage: tonsOfTickets([ticket]).toFixed(2),
    isVoided: ticket.flag('is-voided') ? 'T' : 'F',
    raw_job_number: jobNumberOf(ticket),
    material_transaction_description: {
      id: Number(ticket.id),
      tender_job_schedule_shift_id: shift ? Number(shift.id) : null,
    },
    jobProductionPlanId: ticket.one('job-production-plan')?.id ?? null,
    matchedShiftId: shift?.id ?? null,
  };
}

/** Compares what the sites recorded under a plan's job numbers with the plan's shifts. */
export const ticketChecksums = resource('tender-job-schedule-shifts-material-transactions-checksums', {
  required: ['job-production-plan'],
  onCreate(checksum, { db }) {
    const plan = checksum.one('job-production-plan');
    const numbers = splitCommaList(checksum.text('raw-job-number'));
    const siteIds = (checksum.get('material-site-ids') as unknown[]).map(String);
    const [from, until] = [checksum.text('transaction-at-min'), checksum.text('transaction-at-max')];

    const tickets = siteIds
      .flatMap((id) => ticketsFrom(db.get('material-sites', id)))
      .filter(
        (ticket) =>
          numbers.includes(jobNumberOf(ticket)) &&
          (!from || ticket.text('transaction-at') >= from) &&
          (!until || ticket.text('transaction-at') <= until),
      );
    const shifts = uniq(tickets.flatMap((ticket) => ticket.many(SHIFT)));

    checksum.set({
      'raw-material-transactions': tickets.map(rowOf),
      'tender-job-schedule-shifts-descriptions': shifts.map((shift) => ({
        shift_id: Number(shift.id),
        driver_name: shift.one('seller-operations-contact')?.text('name') ?? null,
      })),
      'clashing-job-production-plans': db
        .all('job-production-plans')
        .filter(
          (other) =>
            other !== plan &&
            other.text('start-on') === plan?.text('start-on') &&
            other.text('raw-job-number') &&
            numbersOf(other).some((number) => numbers.includes(number)),
        ),
    });
  },
});

export const checkedPlans = resource('job-production-plans', {
  computed: {
    'default-transaction-at-min': (plan) =>
      plan.text('start-at') ? plan.db.calendar.minutesAfter(-120, plan.text('start-at')) : null,
    'default-transaction-at-max': (plan) =>
      plan.text('start-at') ? plan.db.calendar.minutesAfter(960, plan.text('start-at')) : null,
  },
  meta: {
    related_material_site_raw_job_numbers: (plan) =>
      uniq(
        plan
          .many('job-production-plan-material-sites.material-site')
          .flatMap(ticketsFrom)
          .filter(
            (ticket) => ticket.text('status') === 'unmatched' || ticket.one('job-production-plan') === plan,
          )
          .flatMap((ticket) => jobNumberOf(ticket) || []),
      ).toSorted(),
    material_transactions_material_type_not_in_scope_reasons: (plan) => {
      const planned = plan.many('job-production-plan-material-types.material-type');
      return plan
        .many('material-transactions')
        .filter((ticket) => !planned.includes(ticket.one('material-type') as Row))
        .map((ticket) => ({
          id: ticket.id,
          material_type_not_in_scope_reason: `${ticket.one('material-type')?.text('display-name')} is not among the plan's materials.`,
        }));
    },
  },
});
