import type { Row } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { timeOf } from '@lib/dates/time-of-day';
import { commentsSeed } from '../comments/comments.seed';
import { crewRequirementsSeed } from '../crews/crew-requirements.seed';
import { driverDaysSeed } from '../driver-days/driver-days.seed';
import { incidentsSeed } from '../incidents/incidents.seed';
import { lineupsSeed } from '../lineups/lineups.seed';
import { locationsSeed } from '../locations/locations.seed';
import { purchaseOrdersSeed } from '../materials/purchase-orders.seed';
import { alarmsSeed } from '../plan-alarms/alarms.seed';
import { addPlan } from '../plans/add-plan';
import type { KindOfWork } from '../plans/kinds-of-work';
import { broadcast } from '../plans/page/broadcasts';
import { planPageSeed } from '../plans/page/plan-page.seed';
import { planVarietySeed } from '../plans/plan-variety.seed';
import { segmentsOf } from '../plans/segments';
import { haul } from '../tickets/tickets.seed';
import { shiftRigsSeed } from '../vehicles/shift-rigs.seed';
import { minutes, placeOf, roundsOf } from './itinerary';
import { LIVE_PLAN_NAME } from './live-plan';
import { addLiveTrucks } from './live-trucks';

const JOB_SITE_ID = 3;
const TON = 2;
const HOURS_UNDER_WAY = 5;
const FIRST_TICKET_NUMBER = 590_100;
const MINUTES_BETWEEN_LOADS = 10.5;
const BINDER_LOADS = 16;

/** The plant stands still for long enough that the incident detector finds it. */
const BREAKDOWN = { afterLoads: 12, minutes: 40 };

const WORK: KindOfWork = {
  name: 'Binder and Surface',
  startTime: '06:00',
  trailer: 'Semi End Dump',
  steps: [
    { description: 'Binder course', material: 'Binder', tons: 340, perHour: 120 },
    { description: 'Surface course', material: 'Surface', tons: 620, perHour: 120 },
  ],
};

/** These seeds read every plan or shift. They run first, so that they do not change the live plan. */
const EARLIER = [
  alarmsSeed,
  commentsSeed,
  crewRequirementsSeed,
  driverDaysSeed,
  incidentsSeed,
  lineupsSeed,
  locationsSeed,
  planPageSeed,
  planVarietySeed,
  purchaseOrdersSeed,
  shiftRigsSeed,
];

/** A plan that began five hours ago, so that the live screens have something to show at any hour. */
export const livePlanSeed = seed('live-plan', EARLIER, (tools) => {
  const plan = addLivePlan(tools);
  const shifts = addLiveTrucks(plan);

  addLoads(plan, shifts, tools);
  for (const shift of shifts) addEmptyTrips(shift);
  addPaverAndTrail(plan);

  broadcast(plan, 'The plant is back up. Stay in order at the silo, and tarp every load.', {
    'created-by': plan.one('planner'),
    'created-at': tools.calendar.minutesAfter(-120),
  });
  if (shifts[0]) addDemoDriversMorning(shifts[0], plan);
});

function addLivePlan({ db, calendar }: SeedTools): Row {
  const quarter = minutes(15);
  const startAt = Math.floor(Date.parse(calendar.minutesAfter(-60 * HOURS_UNDER_WAY)) / quarter) * quarter;
  const createdAt = calendar.at(-4, '09:00');

  const plan = addPlan(
    db.get('job-sites', JOB_SITE_ID),
    {
      status: 'approved',
      'job-name': LIVE_PLAN_NAME,
      'start-on': calendar.dayOf(new Date(startAt).toISOString()),
      'start-time': timeOf(startAt, calendar.zone),
      'created-at': createdAt,
      project: db.find('projects', JOB_SITE_ID),
    },
    WORK,
  );

  for (const [index, status] of ['editing', 'submitted', 'approved'].entries()) {
    db.add('job-production-plan-status-changes', {
      'job-production-plan': plan,
      status,
      'changed-by': plan.one('planner'),
      'changed-at': calendar.minutesAfter(index * 200, createdAt),
    });
  }

  // All materials, because a driver may write a ticket for any of them when the plant's ticket is missing.
  const materialIds = plan
    .many('job-production-plan-material-types.material-type')
    .map(({ id }) => Number(id));
  plan.one('job-production-plan-material-sites')?.set({ 'user-ticket-maker-material-type-ids': materialIds });

  return plan;
}

function addLoads(plan: Row, shifts: readonly Row[], { calendar, random }: SeedTools): void {
  const segments = segmentsOf(plan);
  const previousLoadAt = new Map<Row, string>();

  for (let index = 0; ; index++) {
    const delay = index >= BREAKDOWN.afterLoads ? BREAKDOWN.minutes : 0;
    const offset = 8 + index * MINUTES_BETWEEN_LOADS + delay + random.integer(0, 3);
    const at = calendar.minutesAfter(Math.round(offset), plan.text('start-at'));

    const segment = segments[index < BINDER_LOADS ? 0 : 1];
    const [materialSite, materialType] = [segment?.one('material-site'), segment?.one('material-type')];
    const shift = shifts[index % shifts.length];
    if (at > calendar.now || !shift || !materialSite || !materialType) return;

    const status = at > calendar.minutesAfter(-30) ? 'submitted' : 'accepted';
    const load = { at, status, materialSite, materialType, tons: random.decimal(19.8, 22.2) };

    haul({ ...load, ticketNumber: FIRST_TICKET_NUMBER + index }, plan, shift, previousLoadAt.get(shift));
    previousLoadAt.set(shift, at);
  }
}

/** Adds the empty trips back to the plant, each linked to the loaded trips before and after it. */
function addEmptyTrips(shift: Row): void {
  const trips = roundsOf(shift).flatMap(({ ticket }) => ticket.many('trip'));

  for (const [index, next] of trips.slice(1).entries()) {
    shift.db.add('trips', {
      'tender-job-schedule-shift': shift,
      'is-unloaded': true,
      origin: trips[index]?.one('destination'),
      'origin-at': trips[index]?.get('destination-at'),
      destination: next.one('origin'),
      'destination-at': next.get('origin-at'),
    });
  }
}

/** Moves the job site slowly east, as its paver does. */
function addPaverAndTrail(plan: Row): void {
  const { db } = plan;
  const { lat, lng } = placeOf(db.get('job-sites', JOB_SITE_ID));
  const placeAfter = (hours: number) => [lat.toFixed(5), (lng + hours * 0.0008).toFixed(5)];

  db.add('job-production-plan-job-site-location-estimates', {
    'job-production-plan': plan,
    estimates: Array.from({ length: HOURS_UNDER_WAY + 1 }, (_, hours) => [
      db.calendar.minutesAfter(hours * 60, plan.text('start-at')),
      placeAfter(hours),
    ]),
  });

  const [classification] = db.where('equipment-classifications', { name: 'Paver' });
  const paver = db.add('equipments', {
    nickname: 'Spare Paver',
    organization: plan.one('customer'),
    'equipment-classification': classification,
  });
  const [latitude, longitude] = placeAfter(HOURS_UNDER_WAY);

  plan.set({ 'is-managing-crew-requirements': true });
  db.add('equipment-requirements', {
    'job-production-plan': plan,
    'resource-classification': classification,
    resource: paver,
  });
  db.add('equipment-location-estimates', {
    equipment: paver,
    'last-known-latitude': latitude,
    'last-known-longitude': longitude,
    'last-known-time-zone-id': db.calendar.zone,
  });
}

/** Adds a release to load against, a ticket that was sent back to the demo driver, and comments about it. */
function addDemoDriversMorning(shift: Row, plan: Row): void {
  const {
    db,
    db: { calendar },
  } = shift;
  const driver = shift.one('seller-operations-contact');
  const material = plan.many('job-production-plan-material-types').at(-1);

  db.add('material-purchase-order-releases', {
    status: 'approved',
    quantity: 22,
    token: 'K7M2QX',
    'external-release-number': 'PO-7390-1',
    trucker: shift.one('tender.seller'),
    'tender-job-schedule-shift': shift,
    'job-schedule-shift': shift.one('job-schedule-shift'),
    'purchase-order': db.add('material-purchase-orders', {
      status: 'approved',
      broker: plan.one('broker'),
      customer: plan.one('customer'),
      'material-type': material?.one('material-type'),
      'material-site': material?.one('material-site'),
      'material-supplier': material?.one('material-site.material-supplier'),
      'unit-of-measure': TON,
      quantity: 22,
      'transaction-at-min': calendar.at(-1),
      'transaction-at-max': calendar.at(7, '23:59'),
      'external-purchase-order-id': 'PO-7390',
    }),
  });

  const ticket = shift.many('material-transactions')[2];
  ticket?.one('source')?.remove();
  ticket?.set({ status: 'rejected', source: driver });
  ticket?.one('material-transaction-status-changes')?.set({
    status: 'rejected',
    comment: 'The photo is too dark to read the weight.',
    'changed-by': plan.one('planner'),
  });

  const talk = [
    [driver, -70, 'The scale printer was out, so I typed in my third ticket.'],
    [plan.one('planner'), -62, 'Thanks. Please send a brighter photo of it when you are stopped.'],
  ] as const;

  for (const [author, offset, body] of talk) {
    const at = calendar.minutesAfter(offset);
    const commentable = shift.one('trucker-shift-set');

    db.add('comments', { commentable, body, 'created-by': author, 'created-at': at, 'updated-at': at });
  }
}
