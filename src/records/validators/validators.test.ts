import type { Rules, Verdict } from '@core/validation/rule';
import { validations } from '@core/validation/validations';
import { addMinutes } from '@lib/dates/instant';
import { checkCoefficients, checkEndAfterStart } from '@spare/records/validators/planning-rules';
import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { describe, expect, test } from 'vitest';
import { checkAttachableShift } from './driver-day-rules';
import { checkEquipmentOnPlan, checkNatures } from './incident-rules';
import { checkSegmentHasPurpose } from './planning-rules';
import { timeCardQuantities } from './time-card-rules';
import { unique } from './unique';
import { uniqueContact } from './unique-contact';

const NOON = new Date('2026-06-09T17:00:00Z');

async function messagesOf(rules: () => Rules): Promise<string[]> {
  const checked = validations({ field: 'filled' }, () => ({ field: rules() }));
  await checked.validate();

  return checked.messages;
}

describe('uniqueness', () => {
  async function withSite() {
    const services = await startServices();
    const { id } = services.demo.db.add('job-sites', { name: 'Quarry Lane', customer: 1 });

    return { ...services, id };
  }

  test('a name is taken only when it is exactly the same, and asked for again for another customer', async () => {
    const { store } = await withSite();
    const site = store.create('job-site', { name: 'Quarry Lane', customerId: '1' });
    const messages = async () => {
      await site.validations.validate();
      return site.validations.attr('name').messages;
    };

    expect(await messages()).toEqual(['must be unique per customer']);

    site.customerId = '2';
    expect(await messages()).toEqual([]);

    Object.assign(site, { customerId: '1', name: 'quarry lane' });
    expect(await messages()).toEqual([]);
  });

  test('a saved record does not collide with itself', async () => {
    const { store, demo, id } = await withSite();
    const site = await store.find('job-site', id, { include: 'customer' });

    expect(await messagesOf(() => unique.jobSiteName(site))).toEqual([]);
    expect(demo.requests.at(-1)?.address).toBe(
      `/v1/job-sites?filter[name]=Quarry Lane&filter[customer]=1&filter[not-id]=${id}&page[limit]=1`,
    );
  });

  test('it passes unasked without a parent, and passes when the server fails', async () => {
    const { store, demo } = await withSite();
    const site = store.create('job-site', { name: 'Quarry Lane' });

    expect(await messagesOf(() => unique.jobSiteName(site))).toEqual([]);
    expect(demo.requests).toEqual([]);

    site.customerId = '1';
    demo.faults.add({ path: '/v1/job-sites', status: 500 });
    expect(await messagesOf(() => unique.jobSiteName(site))).toEqual([]);
  });

  test("a contact is searched for among the users, and a refusal speaks of the user's field", async () => {
    const { store, demo } = await startServices();
    const user = store.create('user', { emailAddress: demo.db.get('users', 2).text('email-address') });
    const messages = () => messagesOf(() => uniqueContact(user, 'emailAddress'));

    expect(await messages()).toEqual(['User already exists with this contact method']);

    user.emailAddress = 'nobody@example.test';
    expect(await messages()).toEqual([]);

    demo.faults.add({ path: '/v1/user-searches', status: 422, detail: 'contact-value is odd', times: 1 });
    expect(await messages()).toEqual(['Email address is odd']);

    demo.faults.add({ path: '/v1/user-searches', drop: true });
    expect(await messages()).toEqual([]);
  });
});

describe('time cards', () => {
  test.each([
    ['Hour', { quantity: 14 }, []],
    ['Hour', { quantity: 14.5 }, ['Time card has a very large number of hours']],
    [
      'Hour',
      { isQuantityDelegatedToTimeCardTruckerTotalMinutes: true },
      ['Time card has a very large number of hours'],
    ],
    ['Ton', { quantity: 1501 }, ['Time card has a very large number of tons']],
    ['Ton', { userCanMutate: true }, [expect.stringMatching(/Ton.* can't be blank\.$/)]],
    ['Ton', { userCanMutate: true, isQuantitySetBeforeValidation: true }, []],
  ])('a quantity of %s with %o', async (name, values, expected) => {
    const { store, demo } = await startServices();
    const units = demo.db.all('service-type-unit-of-measures');
    const row = units.find((each) => each.one('unit-of-measure')?.text('name') === name);
    const unit = await store.find('service-type-unit-of-measure', row?.id ?? '');
    const line = store.create('service-type-unit-of-measure-quantity', {
      ...values,
      serviceTypeUnitOfMeasure: unit,
    });
    const card = {
      serviceTypeUnitOfMeasureQuantities: [line],
      hoursOfTimes: 15,
      isSTUOMQValidationRequired: true,
    };

    expect(await messagesOf(() => timeCardQuantities(card))).toEqual(expected);
  });
});

test.each<[object, Verdict]>([
  [{ startAt: addMinutes(NOON, -480) }, true],
  [{ startAt: addMinutes(NOON, -481) }, 'The shift starts too early for this driver day: 2026-06-09 03:59'],
  [{ startAt: addMinutes(NOON, 481) }, 'The shift starts too late for this driver day: 2026-06-09 20:01'],
  [{ id: '7' }, 'Shift already in set'],
  [{ id: '7', cancelledAt: NOON }, 'Shift is cancelled'],
  [{ id: '7', isBrokerShift: false }, true],
  [{ sellerOperationsContact: { id: '2', name: 'Ann' } }, 'This shift has a different driver: Ann'],
])('attaching the shift %o to a driver day', (shift, verdict) => {
  const day = { driverId: '1', orderedShiftIds: [7], earliestStartAt: NOON, latestStartAt: NOON };

  expect(checkAttachableShift({ id: '8', isBrokerShift: true, timeZoneId: CHICAGO, ...shift }, day)).toBe(
    verdict,
  );
});

const BACKWARDS = { startAt: NOON, endAt: addMinutes(NOON, -1) };
const PLAN = { equipmentRequirements: [{ equipmentId: '1' }] };

test.each([
  ['a segment', checkSegmentHasPurpose(0, null), checkSegmentHasPurpose(0, '')],
  ['coefficients', checkCoefficients([0, 1.2]), checkCoefficients([1, -0.1])],
  [
    'an end',
    checkEndAfterStart({ ...BACKWARDS, isNew: true }),
    checkEndAfterStart({ ...BACKWARDS, isNew: false }),
  ],
  [
    'natures',
    checkNatures({ natures: ['a'], validNatures: [] }),
    checkNatures({ natures: ['a'], validNatures: ['b'] }),
  ],
  ['equipment', checkEquipmentOnPlan('1', PLAN), checkEquipmentOnPlan('2', PLAN)],
])('the rule for %s draws its line', (_name, passing, failing) => {
  expect(passing).toBe(true);
  expect(failing).toBeTypeOf('string');
});
