import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a subscription says what it arose through, even a type that the client does not know', async () => {
  const { store } = await startServices();

  store.push({
    data: ['project-subscriptions', 'business-unit-subscriptions'].map((type, index) => ({
      type: 'job-production-plan-subscriptions',
      id: String(index + 1),
      relationships: { 'created-via': { data: { type, id: '4' } } },
    })),
  });

  expect(store.peekAll('job-production-plan-subscription').map(({ type }) => type)).toEqual([
    'project',
    'business unit',
  ]);
});

test("an alarm's subscriber goes by the chosen name until its user is loaded", async () => {
  const { store } = await startServices();
  const link = store.create('job-production-plan-alarm-subscriber', { subscriberId: '9001' });

  link.subscriberName = 'Dana';
  expect(link.subscriberName).toBe('Dana');

  store.push({ data: { type: 'users', id: '9001', attributes: { name: 'Dana Okafor' } } });
  expect(link.subscriberName).toBe('Dana Okafor');
});

test.each([
  ['Rain delay', 100, true],
  ['Rain delay', 101, false],
  [' ', 0, false],
])('a broadcast of %j with a summary of %d characters is valid: %s', async (message, length, isValid) => {
  const { store } = await startServices();
  const values = { message, summary: 'x'.repeat(length) };

  expect(store.create('job-production-plan-broadcast-message', values).validations.isValid).toBe(isValid);
});
