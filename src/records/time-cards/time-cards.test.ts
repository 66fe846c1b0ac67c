import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addHours } from '@lib/dates/instant';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { TEST_TIME } from '@testing/test-time';
import { CHICAGO } from '@testing/zones';
import { assert, describe, expect, test } from 'vitest';
import { ServiceTypeUnitOfMeasureQuantityItem } from './service-type-unit-of-measure-quantity-item';
import { getTimeCardActionModelNameFromNewStatus } from './time-card-action';
import { calculateTotalMinutes } from './total-minutes';

const at = (time: string, day = '2026-06-10') => new Date(`${day}T${time}-05:00`);
const DAY = { startAt: at('07:00:30'), endAt: at('15:30:59') };

test.each([
  ['down and travel minutes', { ...DAY, downMinutes: 29.5, customerTravelMinutes: 15 }, 495],
  [
    'travel left out',
    { ...DAY, downMinutes: 29.5, customerTravelMinutes: 15, excludeTravelMinutesFromTotalHours: true },
    480,
  ],
  ["the other side's travel", { ...DAY, truckerTravelMinutes: 40 }, 510],
  ['a negative half', { ...DAY, downMinutes: 3, customerTravelMinutes: 0.5 }, 508],
  ['an end after midnight', { startAt: at('22:00'), endAt: at('06:00') }, 480],
  ['an end at the start', { startAt: at('22:00'), endAt: at('22:00') }, 1440],
  [
    'the night when the clocks go back',
    { startAt: at('22:00', '2026-10-31'), endAt: at('06:00', '2026-10-31') },
    540,
  ],
  ['no end', { startAt: at('07:00') }, null],
])("a card's total minutes for the customer with %s", (_case, card, minutes) => {
  expect(calculateTotalMinutes({ ...card, timeZoneId: CHICAGO }, 'customer')).toBe(minutes);
});

test.each([
  ['ends now, four hours later than planned', 4, true, true],
  ['has no end yet, because the driver went home long ago', 5, true, false],
  ['has no end yet, because nobody works that long, even if no end was planned', 5, false, false],
])('the card of a driver who checks out %s', async (_, hoursLate, hasEnd, endsNow) => {
  const { store, demo } = await startSession({ as: 'driver' });
  for (const other of demo.db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 }))
    other.set({ 'seller-operations-contact': null });
  const { shift } = addWorkingShift(demo.db, addHours(TEST_TIME, -8 - hoursLate).toISOString());
  if (!hasEnd) shift.one('job-schedule-shift')?.set({ 'end-at': null });

  const card = await (await store.find('tender-job-schedule-shift', shift.id)).newTimeCardTask.perform();

  expect(card.endAt ?? null).toEqual(endsNow ? TEST_TIME : null);
});

test('an action that names a card by its id changes the status and adds to the history', async () => {
  const { store, demo } = await startServices();
  const timeCardId = String(demo.db.where('time-cards', { status: 'submitted' })[0]?.id);

  await store.create('time-card-approval', { timeCardId, comment: 'Matches' }).save();
  const card = await store.find('time-card', timeCardId, {
    include: 'time-card-status-changes',
    reload: true,
  });

  expect(card.isApproved).toBe(true);
  expect(card.latestStatusChange?.comment).toBe('Matches');
  expect(['approved', 'editing'].map(getTimeCardActionModelNameFromNewStatus)).toEqual([
    'time-card-approval',
    undefined,
  ]);
});

test("a shift's new card gets one line for each of the job's units, however often it is asked", async () => {
  const { store, demo } = await startSession({ as: 'admin' });
  const row = demo.db.all('tender-job-schedule-shifts').find((shift) => shift.one('trucker-shift-set'));
  assert(row);
  const card = await (await store.find('tender-job-schedule-shift', row.id)).newTimeCardTask.perform();

  await card.buildServiceTypeUnitOfMeasureQuantitiesTask.perform();
  await card.buildServiceTypeUnitOfMeasureQuantitiesTask.perform();

  expect(card.serviceTypeUnitOfMeasureQuantities.map((line) => line.serviceTypeUnitOfMeasureId)).toEqual([
    row.one('job-schedule-shift.job.service-type-unit-of-measures')?.id,
  ]);
  expect((await card.save()).truckerId).toBe(row.one('tender.seller')?.id);
});

test('a time change needs a value, where 0 counts, and travels under underscored names', async () => {
  const { store, demo } = await startServices();
  const change = store.create('time-card-time-change', {
    timeCardId: '1',
    comment: 'Flat tire',
    skipTimeCardNotEditable: true,
  });
  expect(change.validations.messages).toEqual(['Must have at least one time change attribute set.']);

  change.timeChangesAttributes.downMinutes = 0;
  expect(change.validations.isValid).toBe(true);

  change.timeChangesAttributes.startAt = at('07:00');
  await change.save();

  expect(demo.db.get('time-card-time-changes', change.id).get('time-changes-attributes')).toEqual({
    start_at: '2026-06-10T12:00:00.000Z',
    end_at: null,
    down_minutes: 0,
    submitted_travel_minutes: null,
  });
  expect(change.timeChangesAttributes.startAt).toEqual(at('07:00'));
});

describe('a pre-approval', () => {
  async function startPreApproval() {
    const services = await startServices();
    const row = services.demo.db
      .all('tender-job-schedule-shifts')
      .find((shift) => shift.one('trucker-shift-set'));
    assert(row);
    const shift = await services.store.find('tender-job-schedule-shift', row.id);

    const preApproval = await shift.getTimeCardPreApprovalTask.perform();
    assert(preApproval);

    return { ...services, shift, preApproval };
  }

  test('is built once for a shift, and saves its maximums as plain objects', async () => {
    const { app, demo, shift, preApproval } = await startPreApproval();
    const maximum = { quantity: 120, service_type_unit_of_measure_id: 2, material_type_id: null };
    preApproval.maximumQuantitiesAttributes = [new ServiceTypeUnitOfMeasureQuantityItem(app, maximum)];

    await preApproval.saveTask.perform();

    expect(
      demo.db.get('time-card-pre-approvals', preApproval.id).get('maximum-quantities-attributes'),
    ).toEqual([maximum]);
    expect(await shift.getTimeCardPreApprovalTask.perform()).toBe(preApproval);
  });

  test('refuses a delay beyond a week and a negative maximum, except of hours', async () => {
    const { app, preApproval } = await startPreApproval();
    const item = new ServiceTypeUnitOfMeasureQuantityItem(app, {
      service_type_unit_of_measure_id: 2,
      quantity: -1,
    });
    const isValid = (name: string) => preApproval.validations.attr(name).isValid;
    preApproval.maximumQuantitiesAttributes = [item];
    preApproval.automaticSubmissionDelayMinutes = 10_081;
    expect([isValid('maximumQuantitiesAttributes'), isValid('automaticSubmissionDelayMinutes')]).toEqual([
      false,
      false,
    ]);

    // Decimals come from the server as text.
    item.quantity = '12.5';
    expect(isValid('maximumQuantitiesAttributes')).toBe(true);

    item.quantity = -1;
    item.service_type_unit_of_measure_id = 1;
    const hours = await item.unitTask.wait();
    assert(hours);
    await Promise.all([hours.load('serviceType'), hours.load('unitOfMeasure')]);
    expect(isValid('maximumQuantitiesAttributes')).toBe(true);
  });

  test('asks for one estimate of down minutes after a burst of edits', async () => {
    const { demo, preApproval } = await startPreApproval();
    const body = { data: { type: 'down-minutes-estimates', id: '1', attributes: { minutes: 25 } } };
    demo.faults.add({
      method: 'POST',
      path: '/v1/down-minutes-estimates',
      status: 201,
      body: JSON.stringify(body),
    });

    preApproval.explicitEndAtWithDownMinutesSideEffect = at('15:00');
    preApproval.explicitEndAtWithDownMinutesSideEffect = at('16:00');
    await expect.poll(() => preApproval.explicitDownMinutes).toBe(25);

    expect(demo.requests.filter(({ method }) => method === 'POST')).toMatchObject([
      { body: { data: { attributes: { 'time-card-end-at': at('16:00').toISOString() } } } },
    ]);
  });
});

test.each([
  ['admin', { isUserBranchMember: true, isUserBranchManager: true, isUserCustomerManager: false }],
  ['planner', { isUserBranchMember: true, isUserBranchManager: true, isUserCustomerManager: false }],
  ['operations', { isUserBranchMember: true, isUserBranchManager: false, isUserCustomerManager: false }],
  ['customer', { isUserBranchMember: false, isUserBranchManager: false, isUserCustomerManager: true }],
  ['driver', { isUserBranchMember: false, isUserBranchManager: false, isUserCustomerManager: false }],
] as const)(
  'the rights of the %s to a card whose branch and customer are not in view',
  async (as, expected) => {
    const { store, sessionUser } = await startSession({ as });
    await expect.poll(() => sessionUser.membershipOptions.value).toBeDefined();
    const card = store.create('time-card', { brokerId: '1', customerId: '1' });

    expect(card).toMatchObject(expected);
  },
);

test.each([
  [{ plan: 'admin', site: 'field', customer: 'field' }, 'admin'],
  [{ plan: null, site: 'field', customer: 'admin' }, 'field'],
  [{ plan: null, site: null, customer: 'field' }, 'field'],
])('a card is approved as its plan, job site or customer says: %o', async (processes, expected) => {
  const { store } = await startServices();
  const card = await store.find('time-card', '1', {
    include: ['job-production-plan', 'job-site', 'customer'].map(
      (name) => `tender-job-schedule-shift.job-schedule-shift.job.${name}`,
    ),
  });
  const shift = card.tenderJobScheduleShift;
  const { jobProductionPlan, jobSite, customer } = shift ?? {};
  assert(jobProductionPlan && jobSite && customer);

  jobProductionPlan.defaultTimeCardApprovalProcess = processes.plan;
  jobSite.defaultTimeCardApprovalProcess = processes.site;
  customer.defaultTimeCardApprovalProcess = processes.customer;

  expect([card.approvalProcess, shift?.defaultTimeCardApprovalProcess]).toEqual([expected, expected]);
});
