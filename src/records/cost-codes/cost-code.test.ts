import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a code and its description are unique among its customer's others", async () => {
  const { store } = await startServices();
  const saved = await store.find('cost-code', '1');
  const twin = store.create('cost-code', {
    customerId: '1',
    code: saved.code,
    description: saved.description,
  });
  const ownerless = store.create('cost-code', { code: saved.code });

  await Promise.all([saved, twin, ownerless].map(async (code) => await code.validations.validate()));

  expect(saved.validations.messages).toEqual([]);
  expect(twin.validations.messages).toEqual(['This field must be unique', 'must be unique']);
  expect(ownerless.validations.attr('customer').isInvalid).toBe(true);
  expect(ownerless.validations.attr('code').isValid).toBe(true);
  expect([saved.label, ownerless.label]).toEqual(['210: Milling', '210']);
});

test.each([
  [[0.1, 0.2], 0.3],
  [[0.5, '0.5'], 1],
  [[0.07, 0.57, 0.29, 0.07], 1],
  [[], 0],
])('the shares %j total exactly %d', async (shares, total) => {
  const { store } = await startServices();
  const details = shares.map((percentage, index) => ({ cost_code_id: index, percentage }));

  expect(store.create('material-transaction-cost-code-allocation', { details }).percentageTotal).toBe(total);
});
