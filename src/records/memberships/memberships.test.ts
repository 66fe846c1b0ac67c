import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

const include = 'organization,broker,user';

test('a membership knows its organization and its page', async () => {
  const { store } = await startServices();
  const [owner, driver] = await store.query('trucker-membership', {
    filter: { organization: '1' },
    include: `${include},organization.default-financial-contact`,
  });

  expect(owner).toMatchObject({ isManager: true });
  expect(driver).toMatchObject({
    isManager: false,
    canSeeRatesAsManager: null,
  });
  expect([owner, driver].map((member) => member?.isDefaultFinancialContact)).toEqual([true, false]);
  expect(driver?.typeDescription).toBe('trucker');
  expect(driver?.trucker?.companyName).toBe('Maldonado Trucking');
  expect(driver?.organizationLink.params).toEqual({ branch_id: '1', trucker_id: '1' });
});

test('a new trucker membership is one of operations, and sends an undecided right as null', async () => {
  const { store, demo } = await startServices();
  const membership = store.create('trucker-membership', { userId: '9' });
  membership.trucker = await store.find('trucker', '6');
  await membership.save();

  expect(demo.requests.at(-1)?.body).toMatchObject({
    data: {
      attributes: { kind: 'operations', 'can-see-rates-as-manager': null },
      relationships: { organization: { data: { type: 'truckers', id: '6' } } },
    },
  });
  expect(membership.brokerId).toBe('2');
});

test('membership options bring their organizations, and a branch what it controls', async () => {
  const { store } = await startServices();
  const [option] = await store.query('membership-options.broker-membership', {
    filter: { user: '2' },
    include: `${include},broker.controlled-customers`,
  });

  expect(option).toMatchObject({ title: 'Fox Valley Materials', isManager: true });
  expect(option?.organizationLink).toEqual({ to: 'browse.branches.show', params: { branch_id: '1' } });
  expect(option?.broker?.controlledCustomers.map(({ title }) => title)).toEqual(['Tri-Cities Paving']);
});

test('the list of members loads into copies of its own', async () => {
  const { store } = await startServices();
  const [first] = await store.query('organization-memberships.customer-membership', {
    filter: { organization: '1' },
    include: 'user,organization',
  });

  expect(first?.user?.name).toBe('Carl Brennan');
  expect(first?.organization?.modelName).toBe('organization-memberships.customer');
  expect(store.peekAll('user')).toEqual([]);
});

test('a user joins an organization once', async () => {
  const { store } = await startServices();
  const [existing] = await store.query('broker-membership', { filter: { user: '2' }, include });
  expect(await existing?.validations.validate()).toBe(true);

  const second = store.create('broker-membership', {
    user: existing?.user,
    organization: existing?.organization,
  });
  await second.validations.validate();
  expect(second.validations.messages).toEqual(['This user already has a membership with this organization.']);
});
