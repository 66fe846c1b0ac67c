import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addMinutes } from '@lib/dates/instant';
import { startServices } from '@testing/start-services';
import { assert, expect, test } from 'vitest';
import { impliedEndAt, impliedStartAt } from './implied-times';
import { timeCardPreApprovalDefaults } from './time-card-pre-approval-defaults';

const at = (time: string) => new Date(`2025-06-11T${time}-05:00`);

test.each([
  [{ total_accepted_tons: 40, shift_implied_time_card_start_at: undefined }, at('07:00'), at('15:00')],
  [{ shift_implied_time_card_start_at: '2025-06-11T11:30:00Z' }, at('06:30'), at('14:30')],
  [{ shift_implied_time_card_start_at: null }, null, null],
  [{ shift_implied_time_card_end_at: '2025-06-11T17:00:00Z' }, at('07:00'), at('12:00')],
])('the implied times of a 7:00 shift with the meta %j', (meta, startAt, endAt) => {
  const shift = { meta, impliedTimeCardStartAt: at('07:00') };

  expect([impliedStartAt(shift), impliedEndAt(shift)]).toEqual([startAt, endAt]);
});

test.each([
  [-1, true],
  [1, false],
])('with its end %i minutes away, a shift sends its tractor: %s', async (minutes, isSent) => {
  const { store, clock } = await startServices();
  const resource = {
    type: 'tender-job-schedule-shifts',
    attributes: {},
    relationships: { tractor: { data: null } },
  };

  store.create('tender-job-schedule-shift', { endAt: addMinutes(clock.now(), minutes) }).beforeSave(resource);

  expect('tractor' in resource.relationships).toBe(isSent);
});

test.each([
  [null, at('07:00')],
  [at('07:00:30'), at('07:00:30')],
  [at('07:01'), null],
])(
  'a pre-approval of a 7:00 shift with the implied start %s starts at %s',
  async (impliedTimeCardStartAt, explicitStartAt) => {
    const { store } = await startServices();
    // These are the hour, the ton, the load, the ton mile, the held hour and the overtime hour.
    const units = await store.query('service-type-unit-of-measure', { filter: { id: '1,2,3,7,8,12' } });
    const shift = store.create('tender-job-schedule-shift', {
      startAt: at('07:00'),
      impliedTimeCardStartAt,
      jobScheduleShift: store.create('job-schedule-shift', {
        job: store.create('job', { serviceTypeUnitOfMeasures: [...units] }),
        customer: store.create('customer', { defaultAutomaticSubmissionDelayMinutes: null }),
      }),
    });
    shift.mergeMeta({
      total_accepted_tons: '131.5',
      total_accepted_transactions: 6,
      estimated_down_minutes: 15,
    });

    const defaults = await spawn(shift, () => timeCardPreApprovalDefaults(shift, shift));

    expect(defaults).toMatchObject({ explicitStartAt, explicitDownMinutes: 15 });
    expect(defaults).not.toHaveProperty('automaticSubmissionDelayMinutes');
    expect(defaults.maximumQuantitiesAttributes.map(Object.values)).toEqual([
      [2, 131.5],
      [3, 6],
      [7, null],
      [8, 0],
    ]);
  },
);

test('a seeded customer shift leads to its working shift, and on to the trucker', async () => {
  const { store } = await startServices();
  const [driven] = await store.query('tender-job-schedule-shift', {
    filter: { 'seller-operations-contact': '5' },
    include: 'tender.seller,job-schedule-shift.accepted-customer-tender-job-schedule-shift',
  });
  const customerShift = driven?.jobScheduleShift?.acceptedCustomerTenderJobScheduleShift;

  expect([customerShift?.isBrokerShift, driven?.isBrokerShift]).toEqual([false, true]);
  expect(customerShift?.brokerShift).toBe(driven);
  expect(driven?.tender?.isA('broker-tender') && driven.tender.trucker?.id).toBe('1');
});

test("a shift's plan is its job's, and needs no link of its own", async () => {
  const { store } = await startServices();
  const jobProductionPlan = store.create('job-production-plan');
  const jobScheduleShift = store.create('job-schedule-shift', {
    job: store.create('job', { jobProductionPlan }),
  });

  expect(store.create('tender-job-schedule-shift', { jobScheduleShift }).jobProductionPlan).toBe(
    jobProductionPlan,
  );
});

test('a trailer must be of the tendered class or an equivalent of any class of the plan, if a class is named', async () => {
  const { store } = await startServices();
  const [tendered, equivalent, second, equivalentOfSecond] = await store.query('trailer-classification', {});
  assert(tendered && equivalent && second && equivalentOfSecond);

  const planned = [
    { trailerClassification: tendered, trailerClassificationEquivalentIds: [equivalent.id] },
    { trailerClassification: second, trailerClassificationEquivalentIds: [equivalentOfSecond.id] },
  ].map((values) => store.create('job-production-plan-trailer-classification', values));
  const shift = store.create('tender-job-schedule-shift', {
    lineupTrailerClassification: tendered,
    jobScheduleShift: store.create('job-schedule-shift', {
      job: store.create('job', { jobProductionPlanTrailerClassifications: planned }),
    }),
  });

  const verdicts = [];
  for (const trailerClassification of [tendered, equivalent, equivalentOfSecond, second]) {
    shift.trailer = store.create('trailer', { trailerClassification });
    await shift.validations.validate();
    verdicts.push(shift.validations.isValid);
  }

  expect(verdicts).toEqual([true, true, true, false]);

  const { trailer } = shift;
  const open = store.create('tender-job-schedule-shift', { trailer });
  expect(await open.validations.validate()).toBe(true);
});

test('a trucker is offered trailers of the class that the planner has added since the shift was loaded', async () => {
  const { store, demo } = await startServices({ as: 'trucker' });
  const { shift: row } = addWorkingShift(demo.db, demo.db.calendar.at(1, '07:00'));
  const job = row.one('job-schedule-shift.job') as Row;
  const include = 'job-schedule-shift.job.trailer-classifications';
  const shift = await store.find('tender-job-schedule-shift', row.id, { include });

  const planned = job.many('trailer-classifications');
  const added = demo.db.all('trailer-classifications').find((each) => !planned.includes(each));
  demo.db.add('job-production-plan-trailer-classifications', {
    'job-production-plan': job.one('job-production-plan'),
    'trailer-classification': added,
  });

  const accepted = await shift.calculateValidTrailerClassificationsTask.perform();
  expect(accepted.map(({ id }) => id)).toContain(added?.id);
});
