import { spawn } from '@core/tasks/spawn';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { withCountryPrefix } from './contact-methods';
import { getIsUserAdminOrMemberOfOrganization } from './is-user-admin-or-member-of-organization';

test('the relevant zones are those of the organizations and the default one, sorted', async () => {
  const { store } = await startServices({
    prepare({ db }) {
      db.get('customers', 1).set({ 'default-time-zone-id': 'America/Denver' });
      db.get('truckers', 1).set({ 'default-time-zone-id': null });
      db.add('trucker-memberships', { user: 3, organization: 'Trucker|1' });
    },
  });
  const user = await store.find('user', '3', { include: 'memberships.organization' });

  expect(user.memberships).toHaveLength(2);
  expect(user.relevantTimeZones).toEqual(['America/Chicago', 'America/Denver']);
});

test('members and administrators may act for an organization; the same id of another kind does not count', async () => {
  const { store } = await startServices();
  const trucker = await store.find('trucker-lite', '1');
  const customer = await store.find('customer', '1');

  const mayAct = async (userId: string, organization?: typeof trucker | typeof customer) => {
    const user = await store.find('user', userId);
    return await spawn(user, () => getIsUserAdminOrMemberOfOrganization(user, organization));
  };

  expect([await mayAct('5', trucker), await mayAct('5', customer)]).toEqual([true, false]);
  expect([await mayAct('1', customer), await mayAct('1')]).toEqual([true, false]);
});

test('a mobile number gets its country prefix', () => {
  expect(['(630) 555-0101', '1 630 555 0101', '555'].map(withCountryPrefix)).toEqual([
    '+16305550101',
    '+16305550101',
    '555',
  ]);
});

test('a push token is never read, and sent only when there is one', async () => {
  const { store, demo } = await startServices();
  const device = await store.find('device', '1');
  const storedToken = () => demo.db.get('devices', 1).text('fcm-push-token');
  expect(device.fcmPushToken).toBeUndefined();

  await Object.assign(device, { fcmPushToken: ' ' }).save();
  expect(storedToken()).toBe('push-5');

  await Object.assign(device, { fcmPushToken: 'fresh' }).save();
  expect(storedToken()).toBe('fresh');
});

test('a device is inactive only beside a much more recent one of the same user', async () => {
  const { store } = await startServices();
  const device = (userId: string, day: string) =>
    store.create('device', { userId, lastActiveAt: new Date(day) });
  const devices = [
    device('1', '2026-06-01'),
    device('1', '2026-05-10'),
    device('1', '2026-01-01'),
    device('2', '2026-01-01'),
  ];

  expect(devices.map(({ isRelativelyInactive }) => isRelativelyInactive)).toEqual([
    false,
    false,
    true,
    false,
  ]);
});
