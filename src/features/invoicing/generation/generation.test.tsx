import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const SUCCESS = 'Invoices were successfully generated.';

test("a failed generation shows its errors and no success, and a customer's list leaves out the branch's", async () => {
  const { app, demo, user, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/generation',
  });
  const generations = () => demo.db.all('invoice-generations');
  await screen.findByText('Weekly run');
  await visit('/browse/branches/1/customers/1/invoices/generation');
  await screen.findByText('No generations yet');

  const line = demo.db
    .where('time-cards', { status: 'approved' })
    .find((card) => card.one('customer')?.id === '1')
    ?.set({ invoices: [] })
    .one('service-type-unit-of-measure-quantities');
  for (const invoice of demo.db.all('invoices')) invoice.set({ 'time-cards': [] });
  line?.set({ 'rate-status-broker': 'missing' });

  await user.dblClick(screen.getByRole('button', { name: 'Generate Invoices' }));
  await screen.findByText('Processing');
  demo.finishWork();
  await screen.findByText(/has no rate for/);
  await screen.findByRole('button', { name: /^1 missing rate\b/ });
  expect(flashTexts(app)).not.toContain(SUCCESS);
  expect(generations()).toHaveLength(2);

  await visit('/browse/branches/1/customers/2/invoices/generation');
  await screen.findByText('No generations yet');
  expect(screen.queryByText(/has no rate for/)).toBeNull();
  await visit('/browse/branches/1/customers/1/invoices/generation');

  // The run does not need these two lists.
  demo.faults.add({ method: 'GET', path: /trucker-shift-sets|time-cards/, status: 403 });
  line?.set({ 'rate-status-broker': null });
  await user.click(screen.getByRole('button', { name: 'Generate Invoices' }));
  await screen.findByText('Processing');
  demo.finishWork();
  await waitFor(() => expect(flashTexts(app)).toContain(SUCCESS));
  expect(within(screen.getByRole('list', { name: 'Generations' })).getAllByRole('link')).toHaveLength(2);
});

test('runs are listed although the server does not say whose they are', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  demo.namesOnlyIncluded = true;

  await visit('/browse/branches/1/invoices/generation');
  await screen.findByText('Weekly run');
});

test('a run for a whole branch names its truckers and links the invoices that it made', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/invoices/generation/900',
    prepare({ db }) {
      const [invoice] = db.where('trucker-invoices', { seller: 2 });
      db.add('invoice-generations', {
        id: '900',
        organization: 'Broker|1',
        status: 'successful',
        'generation-results': { invoice_ids: [Number(invoice?.id)] },
      });
      invoice?.one('seller')?.set({ 'company-name': 'Elm Hauling' });
    },
  });

  await screen.findByText('Elm Hauling');
  expect(screen.getByRole('link', { name: /^#\d+$/ })).toHaveAttribute(
    'href',
    expect.stringMatching(/invoices\/truckers\/\d+$/),
  );
});

test("the branch opens the trucker's invoice from a customer's run", async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/invoices/generation/900',
    prepare({ db }) {
      for (const link of db.all('customer-truckers')) link.remove();
      db.add('invoice-generations', {
        id: '900',
        organization: 'Customer|1',
        status: 'successful',
        'generation-results': { invoice_ids: [Number(db.all('trucker-invoices')[0]?.id)] },
      });
    },
  });

  await user.click(await screen.findByRole('link', { name: /^#\d+$/ }));
  await screen.findByText('Accounting');
});

test('a run whose start got no response is listed, and not said to have made no invoices', async () => {
  const { demo, user } = await startApp({ as: 'planner', at: '/browse/branches/1/invoices/generation' });
  for (const card of demo.db.all('time-cards')) card.set({ status: 'editing' });
  const button = await screen.findByRole('button', { name: 'Generate Invoices' });
  demo.faults.add({ path: '/v1/invoice-generations', drop: 'response', times: 2 });

  await user.click(button);
  await screen.findByText(/may have been saved all the same/);
  await screen.findByText('Processing');
  expect(screen.queryByText('No invoices were generated')).toBeNull();
});

test("a generation's page that got no response at first still follows the run to its end", async () => {
  const { demo, user, visit } = await startApp({ as: 'planner' });
  const run = demo.db.add('invoice-generations', { organization: 'Broker|1', status: 'Processing' });
  demo.faults.add({ path: '/v1/invoice-generations', status: 503, detail: 'Busy', times: 1 });

  await visit(`/browse/branches/1/invoices/generation/${run.id}`);
  await screen.findByText(/Busy/);
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByText('Processing');
  run.set({ status: 'successful' });
  await screen.findByText('Successful');
});
