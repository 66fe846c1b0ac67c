import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { addPerson } from '../people/add-person';
import { addMember, TITLES } from '../people/members';
import { addPlan } from '../plans/add-plan';
import type { KindOfWork } from '../plans/kinds-of-work';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { addTrailer } from '../vehicles/vehicles.seed';
import { addTender } from './add-tender';
import { assignDriver } from './assignments';

const JOB_SITE_ID = 4;
const TON = 2;
const SPARE_RIGS = 5;
const ACCEPTED_SHIFTS = 4;
const OFFERED_SHIFTS = 2;
const FREE_RELEASES = 6;

const WORK: KindOfWork = {
  name: 'Evening Patching',
  startTime: '18:00',
  trailer: 'Semi End Dump',
  steps: [{ description: 'Patches', material: 'Binder', tons: 500, perHour: 110 }],
};

/** Gives the dispatcher of trucker 1 one task of each kind, today and tomorrow, and enough trucks to do them. */
export const openWorkSeed = seed('open-work', [livePlanSeed], ({ db, calendar }) => {
  const trucker = db.get('truckers', 1);
  const [classification] = db.where('trailer-classifications', { name: WORK.trailer });
  const rigs = Array.from({ length: SPARE_RIGS }, () => addRig(trucker, classification));
  const [assigned, drafted, refusing, away] = rigs;
  if (!assigned || !drafted || !refusing || !away) return;

  const plans = [0, 1].map((day) => addOpenPlan(db.get('job-sites', JOB_SITE_ID), calendar.day(day)));

  for (const plan of plans) {
    const shifts = addShifts(plan);
    const changedBy = plan.one('planner');

    for (const branch of plan.many('broker'))
      addTender(shifts, { seller: branch, status: 'accepted', changedBy });
    addTender(shifts.slice(ACCEPTED_SHIFTS), { seller: trucker, status: 'offered', changedBy });
    const [first, second, third] = addTender(shifts.slice(0, ACCEPTED_SHIFTS), {
      seller: trucker,
      status: 'accepted',
      changedBy,
    });

    if (first)
      assignDriver(first.set({ trailer: assigned.trailer, tractor: assigned.tractor }), assigned.driver);
    second?.set({ 'seller-operations-contact-draft': drafted.driver, 'trailer-draft': drafted.trailer });
    db.add('driver-assignment-refusals', {
      'tender-job-schedule-shift': third,
      driver: refusing.driver,
      'created-by': refusing.driver,
      comment: 'I will be out of hours by then.',
    });
  }

  db.add('resource-unavailabilities', {
    resource: away.driver,
    description: 'Family leave',
    'start-at': calendar.at(0),
    'end-at': calendar.at(1, '23:59'),
    'created-by': trucker.one('default-operations-contact'),
  });
  if (plans[0]) addFreeReleases(plans[0], trucker);
});

function addRig(trucker: Row, classification: Row | undefined) {
  const driver = addPerson(trucker.db);
  addMember(trucker, driver, { title: TITLES.driver, 'drives-shift-type': 'any' });

  const number = String(100 + trucker.many('tractors').length + 1);
  const tractor = trucker.db.add('tractors', { trucker, number });

  return { driver, tractor, trailer: addTrailer(trucker, classification, tractor) };
}

function addOpenPlan(jobSite: Row, day: string): Row {
  const createdAt = jobSite.db.calendar.at(-3, '10:00');
  const values = { status: 'approved', 'job-name': WORK.name, 'start-on': day, 'created-at': createdAt };

  return addPlan(jobSite, values, WORK);
}

function addShifts(plan: Row): Row[] {
  return Array.from({ length: ACCEPTED_SHIFTS + OFFERED_SHIFTS }, (_, index) =>
    plan.db.add('job-schedule-shifts', {
      job: plan.one('zombie-job'),
      'start-at': plan.db.calendar.minutesAfter(index * 10, plan.text('start-at')),
      'end-at': plan.text('end-at'),
      'start-site': plan.one('start-site'),
      'trailer-classification': plan.one('trailer-classifications'),
      'is-managed': true,
      'expected-material-transaction-count': 4,
      'expected-material-transaction-tons': 84,
    }),
  );
}

function addFreeReleases(plan: Row, trucker: Row): void {
  const { db } = plan;
  const haul = plan.one('job-production-plan-material-types');

  const order = db.add('material-purchase-orders', {
    status: 'approved',
    broker: plan.one('broker'),
    customer: plan.one('customer'),
    'material-type': haul?.one('material-type'),
    'material-site': haul?.one('material-site'),
    'material-supplier': haul?.one('material-site.material-supplier'),
    'unit-of-measure': TON,
    quantity: FREE_RELEASES * 22,
    'transaction-at-min': db.calendar.at(-1),
    'transaction-at-max': db.calendar.at(7, '23:59'),
    'external-purchase-order-id': 'PO-7420',
  });

  for (let number = 1; number <= FREE_RELEASES; number++) {
    db.add('material-purchase-order-releases', {
      'purchase-order': order,
      trucker,
      status: 'approved',
      quantity: 22,
      token: `EP${4810 + number * 37}`,
      'external-release-number': `PO-7420-${number}`,
    });
  }
}
