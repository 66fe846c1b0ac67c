import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const B = '/browse/branches/1';

test.each([
  [`${B}/invoices/customers?invoice-date-min=2030-01-02`, 'filter[invoice-date-max]=2030-01-02'],
  [`${B}/invoices/customers?batch-status=failed`, 'filter[batch-status]=brokers|1|failed'],
  [`${B}/customers/1/invoices?batch-status=failed`, 'filter[batch-status]=customers|1|failed'],
  [`${B}/invoices/truckers?business-units=1&mode=reject&job-number=7`, 'filter[not-business-unit]=1'],
  [
    `${B}/invoices/truckers?trucker=2&is-management-service-type=true`,
    'filter[is-management-service-type]=true',
  ],
  [`${B}/truckers/1/invoices?freshness=oldest`, 'sort=invoice-date,-updated-at'],
  [`${B}/invoices/create-batch?batch-status=processed`, 'filter[batch-status]=brokers|1|never_processed'],
  [`${B}/invoices/create-batch?has-ticket-report=true&due-date=2030-01-02`, 'filter[has-ticket-report]=true'],
  [
    `${B}/invoices/truckers?status=sent&invoice-date-min=2030-01-02&customer=1&ticket-number=7&quickBooksId=7`,
    'filter[status]=sent',
  ],
  [`${B}/invoices/customers?id=Invoice%20%2320011`, 'filter[id]=20011'],
  [`${B}/invoice-batches?invoice-id=%2320011`, 'filter[invoices]=20011'],
  [`${B}/invoice-batches?start-date=2030-03-10`, 'filter[created-at]=2030-03-10'],
  [`${B}/invoice-batches?start-date=2030-03-10&end-date=2030-03-20`, 'filter[created-at-min]=2030-03-09'],
])('%s asks for %s', async (at, expected) => {
  const { demo, networkIdle } = await startApp({ as: 'planner', at });
  await networkIdle();

  await waitFor(() => expect(demo.requests.map(({ address }) => address).join(' ')).toContain(expected));
  expect(demo.requests.filter(({ status }) => status === 400)).toEqual([]);
});

test("a customer who looks up a direct trucker's invoice lands on it, and on none that says what the branch pays", async () => {
  const { demo, visit, router, networkIdle } = await startApp({ as: 'customer' });
  const invoice = demo.db
    .all('trucker-invoices')
    .find((each) => String(each.get('customer-ids')).split(',').includes('1'));
  await visit(`${B}/customers/1/invoices?id=${invoice?.id}`);
  await screen.findByRole('heading', { name: `Invoice #${invoice?.id}` });

  for (const link of demo.db.all('customer-truckers')) link.remove();
  await visit(`${B}/customers/1/invoices?id=${invoice?.id}`);
  await networkIdle();
  expect(router.current?.path).toBe(`${B}/customers/1/invoices`);

  await visit(`${B}/customers/1/invoices/truckers/${invoice?.id}`);
  await screen.findByText(`Invoice #${invoice?.id} is no direct invoice.`);
  await waitFor(() => expect(router.current?.path).toBe(`${B}/customers/1/invoices/truckers`));
});

test("a customer finds the branch's invoice by its number also if the direct ones cannot be searched", async () => {
  const { visit, demo } = await startApp({ as: 'customer' });
  const [invoice] = demo.db.where('broker-invoices', { seller: 'Broker|1' });
  invoice?.set({ buyer: 'Customer|1' });
  demo.faults.add({ path: '/v1/trucker-invoices', status: 403 });

  await visit(`${B}/customers/1/invoices?id=${invoice?.id}`);
  await screen.findByRole('link', { name: new RegExp(`^Invoice #${invoice?.id}\\b`) });
});

test('a customer opens the preferred list when coming from elsewhere, and can still switch', async () => {
  const { user, visit, router } = await startApp({
    as: 'customer',
    at: `${B}/customers/1/invoices/truckers`,
  });
  await user.click(await screen.findByRole('button', { name: /more actions/i }));
  await user.click(await screen.findByRole('menuitem', { name: 'Open this list first' }));

  await visit(`${B}/customers/1/job-sites`);
  await visit(`${B}/customers/1/invoices`);
  expect(router.current?.address).toBe(`${B}/customers/1/invoices/truckers`);
  await visit(`${B}/customers/1/invoices`);
  expect(router.current?.address).toBe(`${B}/customers/1/invoices`);
});

test('a trucker is found by a part of its name, and narrows the list', async () => {
  const { user, demo, router } = await startApp({ as: 'planner', at: `${B}/invoices/truckers` });
  const name = demo.db.get('truckers', 2).text('company-name');

  await user.click(await screen.findByLabelText('Trucker'));
  await user.keyboard(name.slice(0, 4));
  await user.click(await screen.findByRole('option', { name }));
  await waitFor(() => expect(router.current?.query.trucker).toBe('2'));
});

test('Back returns the focus to the invoice that the user had opened', async () => {
  const { user, router } = await startApp({ as: 'planner', at: `${B}/invoices/customers` });
  const name = /^Invoice #20003\b/;

  await user.click(await screen.findByRole('link', { name }));
  await screen.findByRole('heading', { name });
  router.back();

  await waitFor(() => expect(screen.getByRole('link', { name })).toHaveFocus());
});
