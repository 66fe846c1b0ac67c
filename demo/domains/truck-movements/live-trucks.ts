import type { Row, Values } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { addPerson } from '../people/add-person';
import { addMember, TITLES } from '../people/members';
import { addTrailer } from '../vehicles/vehicles.seed';

const TRUCKER_IDS = [1, 2];
const TRUCKS_PER_TRUCKER = 3;
const MINUTES_BETWEEN_TRUCKS = 10;

interface Fleet {
  truckerIds?: readonly number[];
  trucksPerTrucker?: number;
  hasDemoDriver?: boolean;
}

/** Adds trucks that have checked in. The first may be the demo driver's. The drivers of the others work for this plan only. */
export function addLiveTrucks(plan: Row, fleet: Fleet = {}): Row[] {
  const { truckerIds = TRUCKER_IDS, trucksPerTrucker = TRUCKS_PER_TRUCKER, hasDemoDriver = true } = fleet;
  const {
    db,
    db: { calendar },
  } = plan;
  const [job, branch] = [plan.one('zombie-job'), plan.one('broker')];
  const offeredAt = calendar.minutesAfter(-18 * 60, plan.text('start-at'));
  const addTender = (type: string, parties: Values) =>
    db.add(type, { job, status: 'accepted', 'created-at': offeredAt, ...parties });
  const customerTender = addTender('customer-tenders', { buyer: plan.one('customer'), seller: branch });

  return truckerIds.flatMap((truckerId, group) => {
    const trucker = db.get('truckers', truckerId);
    const tender = addTender('broker-tenders', { buyer: branch, seller: trucker });

    return Array.from({ length: trucksPerTrucker }, (_, index) => {
      const position = group * trucksPerTrucker + index;
      const shift = addShift(plan, position);
      addOffer(customerTender, shift);

      const offer = addOffer(tender, shift);
      const driver = hasDemoDriver && position === 0 ? relievedDemoDriver(trucker, offer) : hire(trucker);
      return putToWork(offer, driver, calendar.minutesAfter(90, offeredAt));
    });
  });
}

function addShift(plan: Row, position: number): Row {
  return plan.db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': plan.db.calendar.minutesAfter(position * MINUTES_BETWEEN_TRUCKS, plan.text('start-at')),
    'end-at': plan.text('end-at'),
    'start-site': plan.one('start-site'),
    'trailer-classification': plan.one('trailer-classifications'),
    'is-managed': true,
    'expected-material-transaction-count': 8,
    'expected-material-transaction-tons': 160,
  });
}

function addOffer(tender: Row, shift: Row): Row {
  return tender.db.add('tender-job-schedule-shifts', {
    tender,
    'job-schedule-shift': shift,
    'lineup-trailer-classification': shift.one('trailer-classification'),
    'is-expecting-time-card': true,
    'is-expecting-material-transactions': true,
    'expecting-material-transactions-message': 'Keep the paper copies for the inspector.',
    'trucker-can-create-material-transactions': true,
  });
}

function hire(trucker: Row): Row {
  const driver = addPerson(trucker.db);
  addMember(trucker, driver, { title: TITLES.driver, 'drives-shift-type': 'any' });

  return driver;
}

/** A colleague takes over the demo driver's days that this shift would collide with. */
function relievedDemoDriver(trucker: Row, offer: Row): Row {
  const { db } = trucker;
  const driver = db.get('users', DEMO_USERS.driver.id);
  const relief = hire(trucker);
  const days = ['start-at', 'end-at'].map((key) => db.calendar.dayOf(offer.text(key)));

  for (const shift of db.where('tender-job-schedule-shifts', { 'seller-operations-contact': driver })) {
    if (!['start-at', 'end-at'].some((key) => days.includes(db.calendar.dayOf(shift.text(key))))) continue;

    shift.set({ 'seller-operations-contact': relief });
    for (const event of shift.many('service-events')) event.set({ 'created-by': relief });
    for (const answer of db.where('driver-assignment-acknowledgements', {
      'tender-job-schedule-shift': shift,
    }))
      answer.set({ driver: relief, 'created-by': relief });
  }

  return driver;
}

function putToWork(offer: Row, driver: Row, assignedAt: string): Row {
  const {
    db,
    db: { calendar },
  } = offer;
  const trucker = offer.one('tender.seller');
  const site = offer.one('job-schedule-shift.start-site');
  const byDriver = { 'tender-job-schedule-shift': offer, 'created-by': driver };
  const checkedInAt = calendar.minutesAfter(-4, offer.text('start-at'));
  if (!trucker) return offer;

  const number = String(Number(trucker.id) * 100 + trucker.many('tractors').length + 1);
  const tractor = db.add('tractors', { trucker, number });

  db.add('driver-assignment-acknowledgements', {
    ...byDriver,
    driver,
    'created-at': calendar.minutesAfter(20, assignedAt),
  });
  db.add('service-events', {
    ...byDriver,
    kind: 'ready_to_work',
    'occurred-at': checkedInAt,
    'created-at': checkedInAt,
    'occurred-latitude': site?.get('address-latitude'),
    'occurred-longitude': site?.get('address-longitude'),
    'miles-to-start-site': 0.1,
    'via-gps': true,
  });

  return offer.set({
    'seller-operations-contact': driver,
    'seller-operations-contact-assigned-at': assignedAt,
    tractor,
    trailer: addTrailer(trucker, offer.one('lineup-trailer-classification'), tractor),
    'trucker-shift-set': db.add('trucker-shift-sets', {
      'odometer-unit-of-measure': 'mile',
      'can-current-user-edit': true,
    }),
  });
}
