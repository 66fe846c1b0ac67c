import { sumBy } from '@lib/numbers/statistics';
import { startServices } from '@testing/start-services';
import { assert, expect, test } from 'vitest';
import { CustomerTruckers } from '../customers/customer-truckers';
import { lacksNewInvoice } from './standing-invoices';

const paying = (id: string, amount: number, type = 'trucker-invoices') => ({
  type,
  'quickbooks-id': id,
  amount,
});

test('two invoices paid together each count only their own part of the payment', async () => {
  const { store, demo } = await startServices();
  const rows = ['A', 'B', null].map((id) =>
    demo.db.add('trucker-invoices', { seller: 'Trucker|1', 'quickbooks-id': id }),
  );
  const { id: paymentId } = demo.db.add('trucker-invoice-payments', {
    trucker: 1,
    'line-items': [paying('A', 70, 'credits'), paying('A', 300.1), paying('B', 1000), paying('A', 100.2)],
  });

  const invoices = await Promise.all(rows.map(({ id }) => store.find('trucker-invoice', id)));
  for (const invoice of invoices) {
    invoice.totalAmount = 1000;
    await invoice.paymentsTask.wait();
  }
  expect(invoices.map(({ remainingDue }) => remainingDue)).toEqual([599.7, 0, 1000]);

  const payment = await store.find('trucker-invoice-payment', paymentId);
  await payment.addInvoicesToLineItemsTask.perform();
  expect(payment.linkedLineItems.map(({ invoice }) => invoice?.quickbooksId)).toEqual([
    undefined,
    'A',
    'B',
    undefined,
  ]);
});

test('a trucker invoice is direct while its one customer has the trucker as its own', async () => {
  const { app, store, demo } = await startServices();
  const trucker = demo.db.add('truckers', { 'company-name': 'Direct Haul', broker: 1 });
  for (const customer of [1, 2]) demo.db.add('customer-truckers', { customer, trucker });

  const isDirect = async (customerIds: number[]) => {
    const { id } = demo.db.add('trucker-invoices', { seller: trucker, 'customer-ids': customerIds });
    const invoice = await store.find('invoice-batches.show.trucker-invoice', id);
    await app.use(CustomerTruckers).forCustomer(String(customerIds[0])).reload();
    const whole = await store.find('trucker-invoice', id);
    expect(await whole.isDirectTask.wait()).toBe(invoice.isDirectTruckerInvoice);
    return invoice.isDirectTruckerInvoice;
  };

  expect([await isDirect([1]), await isDirect([3]), await isDirect([1, 2])]).toEqual([true, false, false]);
  for (const link of demo.db.where('customer-truckers', { trucker })) link.remove();
  expect(await isDirect([1])).toBe(false);
});

test("an invoiced card knows both of its invoices, and each adds up its side's amounts", async () => {
  const { store, demo } = await startServices();
  const id = String(demo.db.all('broker-invoices')[0]?.one('time-cards')?.id);
  const { brokerInvoice, truckerInvoice } = await store.find('time-card', id, {
    include: 'invoices.time-cards',
  });

  expect(brokerInvoice?.totalAmount).toBeGreaterThan(0);
  expect(brokerInvoice?.totalAmount).toBeCloseTo(sumBy(brokerInvoice?.timeCards, 'customerAmount'));
  expect(truckerInvoice?.totalAmount).toBeCloseTo(sumBy(truckerInvoice?.timeCards, 'brokerAmount'));
});

test("an invoice brings in the cost codes of its cards' allocations", async () => {
  const { store, demo } = await startServices();
  const row = demo.db.all('broker-invoices')[0];
  assert(row);
  const { id } = demo.db.add('cost-codes', { code: '77-100', customer: 1 });
  const details = [{ cost_code_id: Number(id), percentage: 1 }];
  demo.db.add('time-card-cost-code-allocations', { 'time-card': row.one('time-cards'), details });

  await (await store.find('broker-invoice', row.id)).preloadCostCodesTask.perform();

  expect(store.peek('cost-code', id)?.code).toBe('77-100');
});

test.each([
  ['whose customer no longer has one', ['broker voided', 'trucker sent'], true],
  ['whose voided one was made anew', ['broker voided', 'trucker sent', 'broker sent'], false],
  ['that is billed on both sides', ['broker sent', 'trucker sent'], false],
])('work %s lacks an invoice: %j, %s', (_, texts, expected) => {
  const invoices = texts.map((text) => {
    const [modelName = '', status] = text.split(' ');
    return { modelName, status };
  });

  expect(lacksNewInvoice(invoices)).toBe(expected);
});
