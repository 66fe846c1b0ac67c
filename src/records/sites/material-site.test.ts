import { sumBy } from '@lib/numbers/statistics';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

it("finds a site's entry in its branch's books, or starts one", async () => {
  const { store, demo } = await startServices();
  const row = demo.db.add('material-sites', { name: 'Hill Pit', 'material-supplier': 1 });

  const vendor = await (await store.find('material-site', row.id)).brokerVendor.wait();
  expect(vendor).toMatchObject({ isNew: true, organizationId: '1', partnerId: row.id });

  await vendor?.save();
  const site = await store.find('material-site', row.id);
  site.brokerVendor.retry();
  expect(await site.brokerVendor.wait()).toBe(vendor);
});

it("loads a day's tickets but no voided ones, with running tons that end at the day's total", async () => {
  const { store, demo } = await startServices();
  const { db } = demo;
  const date = db.calendar.day(-1);
  const rows = db
    .where('material-transactions', { 'material-site': 1 })
    .filter((row) => db.calendar.dayOf(row.text('transaction-at')) === date);

  db.add('material-transactions', {
    'material-site': 1,
    'transaction-at': rows[0]?.text('transaction-at'),
    'is-voided': true,
  });

  const site = await store.find('material-site', '1');
  const { allTransactions, productionRateData } = await site.fetchAllTransactionsOnDateTask.perform(date);

  expect(allTransactions).toHaveLength(rows.length);
  expect(allTransactions.at(-1)?.cumTons).toBeCloseTo(
    sumBy(rows, (row) => row.number('net-weight-lbs')) / 2000,
  );
  expect(productionRateData.length).toBeGreaterThan(0);
});
