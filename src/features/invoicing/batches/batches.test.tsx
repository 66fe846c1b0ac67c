import { Store } from '@data/store/store';
import { Attention } from '@features/communications/notifications/attention';
import { formatCurrency } from '@lib/numbers/format-number';
import { Page } from '@platform/page/page';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test, vi } from 'vitest';
import { dateRangeOptions } from './combined-file';

const C = '/browse/branches/1/customers/1';

test('in January the previous month is December of the year before', () => {
  expect(dateRangeOptions('2030-01-31')[0]).toMatchObject({ startOn: '2029-12-01', endOn: '2029-12-31' });
});

test('a customer batches invoices, skips one, exports a file, and takes the combined download', async () => {
  const { app, demo, user, visit } = await startApp({
    as: 'customer',
    at: `${C}/invoices/create-batch`,
    prepare({ db }) {
      const cards = db
        .all('time-cards')
        .filter((card) => card.one('customer')?.id === '1')
        .slice(-1);
      const parties = { buyer: db.get('customers', 1), seller: db.get('brokers', 1) };
      db.add('broker-invoices', {
        ...parties,
        'time-cards': cards,
        'customer-batching-status': 'never_processed',
      });
    },
  });
  const download = vi.spyOn(app.use(Page), 'download').mockResolvedValue();
  const [kept, skipped] = demo.db.where('broker-invoices', { buyer: demo.db.get('customers', 1) });
  const batchCount = demo.db.all('organization-invoices-batches').length;
  const confirm = async (name: string) =>
    user.click(within(await screen.findByRole('dialog')).getByRole('button', { name }));

  await user.click(await screen.findByRole('checkbox', { name: 'All 2' }));
  await user.dblClick(screen.getByRole('button', { name: 'Create Batch' }));
  await waitFor(() =>
    expect(flashTexts(app)).toContainEqual(expect.stringMatching(/Batch #\d+ was created/)),
  );
  const table = await screen.findByRole('table', { name: 'Invoices' });
  expect(demo.db.all('organization-invoices-batches')).toHaveLength(batchCount + 1);
  within(table).getAllByText(demo.db.get('brokers', 1).text('company-name'));

  await user.click(
    within(within(table).getByRole('row', { name: new RegExp(`#${skipped?.id}\\b`) })).getByRole('button', {
      name: 'Mark Skip Import',
    }),
  );
  await confirm('Mark Skip Import');
  await waitFor(() =>
    expect(table.querySelector('tfoot')?.textContent).toContain(formatCurrency(kept?.number('total-amount'))),
  );
  expect(screen.getByText('Time cards').nextElementSibling).toHaveTextContent(
    new RegExp(`^${kept?.many('time-cards').length}$`),
  );

  // A file from the library is possible too, but the customer's own comes first.
  const kinds = await screen.findByRole('radiogroup', { name: 'Kind of file' });
  expect(kinds).toHaveTextContent('Payables Import CSVGeneral Ledger CSV');
  expect(within(kinds).getByRole('radio', { name: 'Payables Import CSV' })).toBeChecked();
  // As if the invoice had been priced anew since it was batched.
  for (const entry of demo.db.all('organization-invoices-batch-invoices')) entry.set({ 'invoice-amount': 1 });
  await user.click(await screen.findByRole('checkbox', { name: 'With the present amounts' }));
  await user.click(await screen.findByRole('button', { name: 'Make File' }));
  await screen.findByRole('list', { name: 'Files' });
  demo.finishWork();
  await user.click(screen.getByRole('button', { name: 'Mark Processed' }));
  await confirm('Mark Processed');
  await user.click(await screen.findByRole('button', { name: 'Send to Accounting' }));
  await waitFor(() => expect(flashTexts(app)).toContain('Export successful: 1 invoice'));
  await user.click(screen.getByRole('button', { name: 'Send to Accounting' }));
  await user.click(await screen.findByRole('button', { name: 'No' }));
  expect(demo.db.all('organization-invoices-batch-file-exports')).toHaveLength(1);

  await visit(`${C}/invoice-batches`);
  await pickOption(user, 'Invoice type', 'Branch');
  await pickOption(user, 'Kind of file', 'Payables Import CSV');
  await user.click(screen.getByRole('button', { name: 'Download' }));
  await waitFor(() =>
    expect(download).toHaveBeenCalledWith(expect.anything(), 'combined_exported_invoices.csv'),
  );
  expect(await download.mock.lastCall?.[0].text()).toBe(
    demo.db.all('organization-invoices-batch-files').at(-1)?.text('body'),
  );
  expect(demo.db.all('organization-invoices-batch-files').at(-1)?.text('body')).toContain(
    String(kept?.number('total-amount')),
  );

  demo.db.all('organization-invoices-batch-files').at(-1)?.set({ status: 'processing' });
  await user.click(screen.getByRole('button', { name: 'Download' }));
  await waitFor(() =>
    expect(flashTexts(app)).toContainEqual(expect.stringMatching(/^Not included: \d+ batch/)),
  );

  await visit(`${C}/invoices/create-batch`);
  await screen.findByRole('checkbox', { name: `Select invoice #${skipped?.id}` });
  screen.getByRole('checkbox', { name: 'All 1' });
});

test('a batch shows the present amounts, too, once it has a file with them', async () => {
  const { app, demo, user } = await startApp({
    as: 'planner',
    at: `${C}/invoice-batches/2`,
    prepare({ db }) {
      // As if the invoices had been priced anew since they were batched.
      for (const entry of db.all('organization-invoices-batch-invoices')) entry.set({ 'invoice-amount': 1 });
    },
  });
  await screen.findAllByText(/^Now \$/);

  await user.click(await screen.findByRole('checkbox', { name: 'With the present amounts' }));
  await user.click(screen.getByRole('button', { name: 'Make File' }));
  await screen.findByText('Processing', { selector: '[aria-label="Files"] *' });
  demo.finishWork();
  const file = demo.db.all('organization-invoices-batch-files').at(-1);
  await app.use(Store).find('organization-invoices-batch-file', file?.id ?? '', { reload: true });

  await waitFor(() => expect(screen.queryByText(/^Now \$/)).toBeNull());
});

test('a file names the invoices that were skipped since it was made, and a new file names none', async () => {
  const { app, clock, demo, user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoice-batches/1',
  });
  const files = within(await screen.findByRole('list', { name: 'Files' }));

  const [skip] = await screen.findAllByRole('button', { name: 'Mark Skip Import' });
  if (skip) await user.click(skip);
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('button', { name: 'Mark Skip Import' }));
  const [skipped] = await waitFor(() => {
    const entries = demo.db.where('organization-invoices-batch-invoices', { 'batch-status': 'skipping' });
    expect(entries).toHaveLength(1);
    return entries;
  });
  await files.findByText(`Still includes invoices that were skipped since: #${skipped?.one('invoice')?.id}`);

  clock.advance(60_000);
  await user.click(screen.getByRole('button', { name: 'Make File' }));
  await files.findByText('Processing');
  demo.finishWork();
  const file = demo.db.all('organization-invoices-batch-files').at(-1);
  await app.use(Store).find('organization-invoices-batch-file', file?.id ?? '', { reload: true });
  await waitFor(() => expect(files.getAllByRole('button', { name: 'Download' })).toHaveLength(2));
  expect(files.getAllByText(/^Still includes/)).toHaveLength(1);
});

test('a batch that a colleague has processed meanwhile shows so, with the refusal', async () => {
  const { demo, user } = await startApp({ as: 'planner', at: '/browse/branches/1/invoice-batches/1' });
  await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));

  demo.db.get('organization-invoices-batches', 1).set({ status: 'processed' });
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
  await dialog.findByText(/cannot change from processed/);
  await user.click(dialog.getByRole('button', { name: 'Cancel' }));

  await waitFor(() => expect(screen.queryByRole('button', { name: 'Mark Processed' })).toBeNull());
});

test('a batch can be marked by who may read neither its entries nor the formats of its files', async () => {
  const { demo, user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoice-batches/1',
    prepare({ faults }) {
      for (const path of ['/v1/organization-invoices-batch-invoices', '/v1/organization-formatters'])
        faults.add({ method: 'GET', path, status: 403 });
    },
  });
  await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Mark Processed' }));

  await waitFor(() =>
    expect(demo.db.get('organization-invoices-batches', 1).text('status')).toBe('processed'),
  );
});

test('the invoices of a batch are listed also if their time cards cannot be counted', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoice-batches/1',
    prepare: ({ faults }) =>
      faults.add({
        path: 'time-cards.service-type-unit-of-measure-quantities',
        status: 500,
        detail: 'Too many',
      }),
  });

  await screen.findByText(/Too many/);
  const [entry] = demo.db.where('organization-invoices-batch-invoices', { 'organization-invoices-batch': 1 });
  await screen.findByRole('link', { name: `#${entry?.one('invoice')?.id}` });
});

test('invoices that a colleague has batched meanwhile are left out of a batch, and leave the list', async () => {
  const { app, demo, user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/create-batch',
  });
  const [taken, open] = demo.db.where('broker-invoices', {
    seller: demo.db.get('brokers', 1),
    'broker-batching-status': 'never_processed',
  });
  for (const invoice of [taken, open])
    await user.click(await screen.findByRole('checkbox', { name: `Select invoice #${invoice?.id}` }));

  taken?.set({ 'broker-batching-status': 'processing' });
  const release = demo.faults.hold({ method: 'POST', path: '/v1/organization-invoices-batches' });
  await user.click(screen.getByRole('button', { name: 'Create Batch' }));
  await waitFor(() =>
    expect(screen.queryByRole('checkbox', { name: `Select invoice #${taken?.id}` })).toBeNull(),
  );
  release();

  await waitFor(() => expect(flashTexts(app)).toContain('1 of 2 invoices left out: now in a batch.'));
  await waitFor(() =>
    expect(
      demo.db
        .all('organization-invoices-batches')
        .at(-1)
        ?.many('invoices')
        .map(({ id }) => id),
    ).toEqual([open?.id]),
  );
});

test('an invoice that accounting could not take in is named above those that are new, and one click away', async () => {
  const { demo, router, user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/create-batch',
    prepare({ db }) {
      const invoices = db.where('broker-invoices', { seller: db.get('brokers', 1) });
      for (const [index, invoice] of invoices.entries())
        invoice.set({ 'broker-batching-status': index === 0 ? 'failed' : 'never_processed' });
    },
  });

  await screen.findByText('1 failed invoice waits, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  const [failed] = demo.db.where('broker-invoices', { 'broker-batching-status': 'failed' });
  await screen.findByRole('checkbox', { name: `Select invoice #${failed?.id}` });
  expect(router.current?.query['batch-status']).toBe('failed');
});

test('a voided invoice goes into no batch, and one that is voided in a batch is processed only knowingly', async () => {
  const { demo, user, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/create-batch',
  });
  const [voided, batched] = demo.db.where('broker-invoices', {
    seller: demo.db.get('brokers', 1),
    'broker-batching-status': 'never_processed',
  });
  await screen.findByRole('checkbox', { name: `Select invoice #${voided?.id}` });
  voided?.set({ status: 'voided' });
  await visit('/browse');
  await visit('/browse/branches/1/invoices/create-batch');

  await user.click(await screen.findByRole('checkbox', { name: `Select invoice #${batched?.id}` }));
  expect(screen.queryByRole('checkbox', { name: `Select invoice #${voided?.id}` })).toBeNull();
  await user.click(screen.getByRole('button', { name: 'Create Batch' }));
  await screen.findByRole('table', { name: 'Invoices' });
  batched?.set({ status: 'voided' });

  await user.click(screen.getByRole('button', { name: 'Mark Processed' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
  await dialog.findByText(new RegExp(`Voided meanwhile: invoice #${batched?.id}`));
  expect(demo.db.all('organization-invoices-batches').at(-1)?.text('status')).toBe('not_processed');

  await dialog.findByText(new RegExp(`Voided: #${batched?.id}. Have those skipped first`));
  await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
  await waitFor(() =>
    expect(demo.db.all('organization-invoices-batches').at(-1)?.text('status')).toBe('processed'),
  );
});

test('an invoice that is priced anew is batched only once its new amount was seen, and shows it beside the batched one', async () => {
  const { demo, user, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/create-batch',
  });
  const batches = () => demo.db.all('organization-invoices-batches');
  const countBefore = batches().length;
  const [invoice] = demo.db.where('broker-invoices', {
    seller: demo.db.get('brokers', 1),
    'broker-batching-status': 'never_processed',
  });
  const line = invoice?.one('time-cards.service-type-unit-of-measure-quantities');
  const raise = () => line?.set({ 'amount-customer': line.number('amount-customer') + 10 });

  await user.click(await screen.findByRole('checkbox', { name: `Select invoice #${invoice?.id}` }));
  raise();
  await user.click(screen.getByRole('button', { name: 'Create Batch' }));
  await screen.findByText(`1 invoice, ${formatCurrency(invoice?.number('total-amount'))}`);
  await screen.findByText(/Amounts have changed meanwhile/);
  expect(batches()).toHaveLength(countBefore);

  await user.click(screen.getByRole('button', { name: 'Create Batch' }));
  await waitFor(() => expect(batches()).toHaveLength(countBefore + 1));

  await screen.findByRole('heading', { name: /^Invoice Batch #/ });
  await visit('/browse');
  raise();
  await visit(`/browse/branches/1/invoice-batches/${batches().at(-1)?.id}`);
  await screen.findByText(`Now ${formatCurrency(invoice?.number('total-amount'))}`);
});

test('a batch is marked as processed only knowingly if a colleague has priced an invoice again', async () => {
  const { demo, user } = await startApp({ as: 'planner', at: '/browse/branches/1/invoice-batches/1' });
  const batch = demo.db.get('organization-invoices-batches', 1);
  const invoice = batch.many('invoices')[0];
  const line = invoice?.one('time-cards.service-type-unit-of-measure-quantities');
  await screen.findByRole('table', { name: 'Invoices' });

  line?.set({ 'amount-broker': line.number('amount-broker') + 10 });
  await user.click(screen.getByRole('button', { name: 'Mark Processed' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
  await dialog.findByText(new RegExp(`Priced again meanwhile: invoice #${invoice?.id}`));
  expect(batch.text('status')).toBe('not_processed');

  await dialog.findByText(new RegExp(`Priced again: #${invoice?.id}. Make a file with the present amounts`));
  await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
  await waitFor(() => expect(batch.text('status')).toBe('processed'));
});

test('a batch is made although the page is left while its invoices are read again', async () => {
  const { demo, user, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/create-batch',
  });
  const batches = () => demo.db.all('organization-invoices-batches');
  const countBefore = batches().length;
  const [box] = await screen.findAllByRole('checkbox', { name: /^Select invoice/ });
  await user.click(box ?? document.body);

  const release = demo.faults.hold({ method: 'GET', path: '/v1/broker-invoices' });
  await user.click(screen.getByRole('button', { name: 'Create Batch' }));
  await visit('/browse');
  release();

  await waitFor(() => expect(batches()).toHaveLength(countBefore + 1));
});

test("a reset on the search screen clears the list's filters too", async () => {
  const { user, visit, router } = await startApp({ as: 'planner', at: '/browse' });
  const list = '/browse/branches/1/invoice-batches';

  await visit(`${list}?invoice-id=1`);
  await screen.findByRole('searchbox', { name: 'Invoice number' });
  await visit(`${list}/search?invoice-id=1`);
  await user.click(await screen.findByRole('button', { name: 'Reset' }));
  await user.click(screen.getByRole('link', { name: 'Cancel' }));

  await screen.findByRole('searchbox', { name: 'Invoice number' });
  expect(router.current?.address).toBe(list);
});

test("a colleague's new file of an open batch can be downloaded, although only the bell has heard of it", async () => {
  const { app, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const batch = demo.db.add('organization-invoices-batches', {
    organization: 'Customer|1',
    status: 'not_processed',
  });
  await visit(`/browse/branches/1/customers/1/invoice-batches/${batch.id}`);
  await screen.findByRole('heading', { name: /^Invoice Batch #/ });

  demo.db.add('organization-invoices-batch-files', {
    'organization-invoices-batch': batch,
    status: 'processed',
    body: 'Invoice,Amount',
  });
  await app.use(Attention).unprocessedBatches.load();
  await screen.findByRole('button', { name: 'Download' });
});

test('the bell no longer counts a batch that the user has processed', async () => {
  const { app, demo, user, visit } = await startApp({ as: 'customer', at: '/browse' });
  const batch = demo.db.add('organization-invoices-batches', {
    organization: 'Customer|1',
    status: 'not_processed',
  });
  await visit(`/browse/branches/1/customers/1/invoice-batches/${batch.id}`);
  const { unprocessedBatches } = app.use(Attention);
  const waiting = await unprocessedBatches.load();

  await user.click(await screen.findByRole('button', { name: 'Mark Processed' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('button', { name: 'Mark Processed' }));
  await waitFor(() => expect(unprocessedBatches.count).toBe(waiting.length - 1));
});
