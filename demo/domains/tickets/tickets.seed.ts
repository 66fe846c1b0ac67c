import type { Row } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { mixDesignsSeed } from '../materials/mix-designs.seed';
import { isHauledFromJob, segmentsOf } from '../plans/segments';
import { shiftsSeed } from '../shifts/shifts.seed';
import { addRawTicket, addTicket, type Load } from './add-ticket';

const WORKED_STATUSES = new Set(['approved', 'complete']);
const USUAL_TONS_PER_LOAD = 21;
const USUAL_HAUL_MINUTES = 25;
const MINUTES_TO_FIRST_LOAD = 8;
const MILES_PER_MINUTE = 0.5;
const FIRST_TICKET_NUMBER = 480_100;

export const ticketsSeed = seed('tickets', [shiftsSeed, mixDesignsSeed], (tools) => {
  const { db, calendar, scale } = tools;
  let ticketNumber = FIRST_TICKET_NUMBER;

  for (const plan of db.all('job-production-plans')) {
    const isWanted = scale !== 'large' || plan.text('start-on') === calendar.today;
    const shifts = isWanted && WORKED_STATUSES.has(plan.text('status')) ? drivenShiftsOf(plan) : [];
    const previousLoadAt = new Map<Row, string>();

    for (const [index, planned] of (shifts.length > 0 ? loadsSoFar(plan, tools) : []).entries()) {
      const shift = shifts[index % shifts.length];
      if (!shift) continue;

      haul({ ...planned, ticketNumber: ++ticketNumber }, plan, shift, previousLoadAt.get(shift));
      previousLoadAt.set(shift, planned.at);
    }
  }

  addUnmatchedTickets(tools, ticketNumber);
});

/** The shifts whose driver has checked in. */
function drivenShiftsOf(plan: Row): Row[] {
  return plan
    .many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift')
    .filter((shift) => shift.one('ready-to-work'));
}

/** Returns the truck loads that the plan's segments would have had up to now, a little off the planned pace. */
function loadsSoFar(plan: Row, { calendar, random }: SeedTools): Omit<Load, 'ticketNumber'>[] {
  const tonsPerLoad = plan.number('tons-per-cycle') || USUAL_TONS_PER_LOAD;
  const pace = random.decimal(0.92, 1.12);
  const loads = [];
  let segmentStart = MINUTES_TO_FIRST_LOAD;

  for (const segment of segmentsOf(plan)) {
    const minutes = segment.number('planned-minutes') * pace;
    const materialSite = segment.one('material-site');
    const materialType = segment.one('material-type');
    const count = Math.round(segment.number('quantity') / tonsPerLoad);

    for (let index = 0; materialSite && materialType && index < count; index++) {
      const offset = segmentStart + (minutes * (index + random.decimal(0, 0.6))) / count;
      const at = calendar.minutesAfter(Math.round(offset), plan.text('start-at'));
      // The office has not yet looked at the last half hour's tickets.
      const status = at > calendar.minutesAfter(-30) ? 'submitted' : 'accepted';

      loads.push({
        at,
        status,
        materialSite,
        materialType,
        tons: random.decimal(tonsPerLoad - 1.2, tonsPerLoad + 1.2),
      });
    }

    segmentStart += minutes;
  }

  return loads.filter(({ at }) => at <= calendar.now);
}

/** Adds the ticket of a load. The plant weighs its own loads, and the driver enters those that leave a job site. */
export function haul(load: Load, plan: Row, shift: Row, previousLoadAt: string | undefined): void {
  const { db } = plan;
  const isFromJob = isHauledFromJob(load.materialType);
  const ends = [load.materialSite, plan.one('job-site')];
  const [origin, destination] = isFromJob ? ends.toReversed() : ends;
  const minutes = Math.round(plan.number('driving-minutes-per-cycle') / 2) || USUAL_HAUL_MINUTES;
  const arrivalAt = db.calendar.minutesAfter(minutes, load.at);

  const source = isFromJob
    ? shift.one('seller-operations-contact')
    : addRawTicket(db, load, {
        jobNumber: plan.text('job-number'),
        buyer: plan.one('customer')?.text('company-name') ?? '',
        truck: `T${shift.one('seller-operations-contact')?.id}`,
      });

  addTicket(db, load, {
    source,
    'job-production-plan': plan,
    'likely-job-production-plan-id': plan.id,
    'sales-customer': plan.one('customer'),
    'cycle-minutes': previousLoadAt ? (Date.parse(load.at) - Date.parse(previousLoadAt)) / 60_000 : null,
    trip: db.add('trips', {
      'tender-job-schedule-shift': shift,
      origin,
      destination,
      minutes,
      mileage: minutes * MILES_PER_MINUTE,
      'origin-at': load.at,
      'destination-at': arrivalAt <= db.calendar.now ? arrivalAt : null,
    }),
  });
}

/** Sales under a job number that no plan has. */
function addUnmatchedTickets({ db, calendar, random }: SeedTools, lastTicketNumber: number): void {
  const materialSite = db.get('material-sites', 1);
  const buyer = db.get('customers', 1);

  for (let index = 1; index <= 6; index++) {
    const load = {
      at: calendar.minutesAfter(-40 * index),
      tons: random.decimal(8, 16),
      ticketNumber: lastTicketNumber + index,
      status: 'unmatched',
      materialSite,
      materialType: random.pick(materialSite.many('supply-material-types')),
    };
    const sale = {
      jobNumber: index % 2 ? 'PATCH-7' : 'YARD',
      buyer: buyer.text('company-name'),
      truck: `P${index}`,
    };

    addTicket(db, load, { source: addRawTicket(db, load, sale), 'sales-customer': buyer });
  }
}
