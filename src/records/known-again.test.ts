import { settled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Tries } from '@data/persistence/tries';
import type { BaseModel } from '@data/records/base-model';
import type { Store } from '@data/store/store';
import type { Database } from '@demo/database/database';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';

const AT = new Date('2030-05-14T12:00Z');
const id = (db: Database, type: string) => db.all(type)[0]?.id;

/** Returns the ids of a shift and its driver. */
const shiftOf = (db: Database) => {
  const shift = db
    .all('material-transactions')
    .map((ticket) => ticket.one('tender-job-schedule-shift'))
    .find((row) => row?.one('seller-operations-contact'));
  return { tenderJobScheduleShiftId: shift?.id, driverId: shift?.one('seller-operations-contact')?.id };
};

/** Creates each new record as a screen does. */
const CREATES: Record<string, (store: Store, db: Database) => BaseModel> = {
  'job-production-plans': (store, db) =>
    store.create('job-production-plan', {
      customerId: '1',
      jobSiteId: id(db, 'job-sites'),
      jobName: 'Elm',
      startOn: '2030-05-20',
      startTime: '07:00',
    }),
  lineups: (store) =>
    store.create('lineup', { customerId: '1', name: 'Night', startAtMin: AT, startAtMax: AT }),
  meetings: (store) =>
    store.create('meeting', {
      organizationId: '1',
      organizationModelName: 'broker',
      subject: 'Safety',
      startAt: AT,
    }),
  'job-schedule-shifts': (store, db) =>
    store.create('job-schedule-shift', { jobId: id(db, 'jobs'), startAt: AT }),
  trips: (store, db) => store.create('trip', { ...shiftOf(db), originAt: AT }),
  'material-transactions': (store, db) => {
    const [ticket] = db.all('material-transactions').filter((row) => row.one('trip'));
    return store.create('material-transaction', {
      tripId: ticket?.one('trip')?.id,
      ticketNumber: '9917',
      transactionAt: new Date(ticket?.text('transaction-at') ?? ''),
    });
  },
  'equipment-movement-stop-completions': (store, db) =>
    store.create('equipment-movement-stop-completion', {
      stopId: db.all('equipment-movement-stops').at(-1)?.id,
      completedAt: AT,
    }),
  'invoice-generations': (store) =>
    store.create('invoice-generation', {
      organizationId: '1',
      organizationModelName: 'customer',
      timeCardIds: ['1'],
    }),
  'material-transaction-preloads': (store, db) =>
    store.create('material-transaction-preload', {
      materialTransactionId: id(db, 'material-transactions'),
      trailerId: id(db, 'trailers'),
    }),
  'material-transaction-shift-assignments': (store, db) =>
    store.create('material-transaction-shift-assignment', {
      materialTransactionIds: db
        .all('material-transactions')
        .slice(0, 2)
        .map((row) => row.id),
      ...shiftOf(db),
    }),
  'driver-assignment-acknowledgements': (store, db) =>
    store.create('driver-assignment-acknowledgement', { ...shiftOf(db) }),
  'service-events': (store, db) =>
    store.create('service-event', { ...shiftOf(db), kind: 'work_start_at', occurredAt: new Date() }),
  'job-sites': (store) =>
    store.create('job-site', { customerId: '1', name: 'Elm Street', address: '1 Elm Street' }),
  'time-sheets': (store, db) =>
    store.create('time-sheet', {
      subjectId: id(db, 'trucker-shift-sets'),
      subjectModelName: 'trucker-shift-set',
      startAt: AT,
    }),
  projects: (store) => store.create('project', { brokerId: '1', name: 'Bridge', number: 'B-7' }),
  'equipment-movement-requirements': (store, db) =>
    store.create('equipment-movement-requirement', {
      brokerId: '1',
      equipmentId: id(db, 'equipments'),
      originAtMin: AT,
    }),
  comments: (store, db) =>
    store.create('comment', {
      commentableId: id(db, 'job-production-plans'),
      commentableModelName: 'job-production-plan',
      body: 'Late',
    }),
  'time-cards': (store, db) => store.create('time-card', { ...shiftOf(db), startAt: AT, endAt: AT }),
  'business-units': (store) => store.create('business-unit', { brokerId: '1', companyName: 'Bridges' }),
  contractors: (store) => store.create('contractor', { brokerId: '1', name: 'Elm Paving' }),
  'cost-indexes': (store) => store.create('cost-index', { brokerId: '1', name: 'Diesel' }),
  'culture-values': (store) =>
    store.create('culture-value', { organizationId: '1', organizationModelName: 'broker', name: 'Care' }),
  'material-suppliers': (store) => store.create('material-supplier', { brokerId: '1', name: 'Elm Stone' }),
  'public-praises': (store) =>
    store.create('public-praise', {
      organizationId: '1',
      organizationModelName: 'broker',
      givenById: '2',
      description: 'Well done',
    }),
  'rate-agreements': (store) =>
    store.create('rate-agreement', {
      buyerId: '1',
      buyerModelName: 'broker',
      sellerId: '1',
      sellerModelName: 'trucker',
      name: 'Winter',
    }),
  rates: (store, db) =>
    store.create('rate', {
      ratedId: id(db, 'rate-agreements'),
      ratedModelName: 'rate-agreement',
      name: 'Night',
    }),
};

test.each(Object.entries(CREATES))(
  'a second try after a lost response makes no twin of %s',
  async (type, make) => {
    const { store, demo } = await startSession();
    const { db, faults } = demo;
    demo.namesOnlyIncluded = true;
    const form = new Tries();
    const create = () => form.run(() => saveValues(make(store, db)));
    const countBefore = db.all(type).length;

    faults.add({ method: 'POST', path: `/v1/${type}`, drop: 'response', times: 1 });
    expect(await settled(create())).toMatchObject({ state: 'failed' });
    expect(db.all(type)).toHaveLength(countBefore + 1);

    const saved = await create();
    expect([saved.id, db.all(type).length]).toEqual([db.all(type).at(-1)?.id, countBefore + 1]);
  },
);
