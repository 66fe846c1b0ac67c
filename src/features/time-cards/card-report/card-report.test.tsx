import { uniq } from '@lib/lists/uniq';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Page } from '@platform/page/page';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { readTable } from '@ui/tables/read-table';
import { expect, test, vi } from 'vitest';
import { fitImage } from './fit-image';

test.each([
  [
    { width: 4000, height: 3000 },
    { width: 178, height: 133 },
  ],
  [
    { width: 3000, height: 3100 },
    { width: 178, height: 183 },
  ],
  [
    { width: 1000, height: 3000 },
    { width: 80, height: 240 },
  ],
])('a photo of %j keeps its proportions on the page', (photo, printed) => {
  expect(fitImage(photo, { width: 178, height: 240 })).toEqual(printed);
});

test("a trucker's report shows what it is paid, and what of that is not approved; leaving clears its dates", async () => {
  const { app, demo, visit, router } = await startApp({ as: 'trucker', at: '/browse' });
  const card = demo.db
    .all('time-cards')
    .findLast((each) => each.one('trucker')?.id === '1' && each.text('status') === 'approved');
  const day = demo.db.calendar.dayOf(card?.text('start-at') ?? '');
  card?.set({ status: 'rejected' });

  await visit(`/browse/branches/1/truckers/1/time-card-report?start-on=${day}&end-on=${day}`);
  const row = (await screen.findAllByRole('cell', { name: card?.id }))[0]?.closest('tr');
  expect(row?.textContent).toContain(
    card?.number('broker-amount').toLocaleString('en-US', { minimumFractionDigits: 2 }),
  );
  screen.getByText('Of these not approved');

  // The office approves the card while the user is away.
  card?.set({ status: 'approved' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(screen.queryByText('Of these not approved')).toBeNull());

  await visit('/browse/branches/1/truckers/1');
  router.transitionTo('browse.branches.show.truckers.show.time-card-report');
  await screen.findByText('Choose the dates to report on');
});

test.each([
  ['manager', ['Rate', 'Amount']],
  ['operations', []],
])("a customer's %s member has the columns of amounts only if they may see these", async (kind, amounts) => {
  const { demo, visit } = await startApp({
    as: 'customer',
    at: '/browse',
    prepare: ({ db }) => db.where('customer-memberships', { user: 3 })[0]?.set({ kind }),
  });
  const [card] = demo.db.where('time-cards', { customer: 1, status: 'approved' });
  const day = demo.db.calendar.dayOf(card?.text('start-at') ?? '');

  await visit(`/browse/branches/1/customers/1/invoices/time-card-report?start-on=${day}&end-on=${day}`);
  await screen.findAllByRole('cell', { name: card?.id });
  expect(
    screen
      .getAllByRole('columnheader')
      .map(({ textContent }) => textContent)
      .filter((header) => ['Rate', 'Amount'].includes(header)),
  ).toEqual(amounts);
});

test('a line without a rate has a row beside the priced one, and a chosen company counts for one visit to its customer', async () => {
  const { demo, visit, router } = await startApp({ at: '/browse' });
  const line = demo.db.where('service-type-unit-of-measure-quantities', {
    'rate-status-broker': 'missing',
  })[0];
  const card = line?.one('quantifies');
  const day = demo.db.calendar.dayOf(card?.text('start-at') ?? '');
  const trucker = card?.one('trucker')?.id;
  card
    ?.many('service-type-unit-of-measure-quantities')
    .find((each) => each.number('amount-broker') > 0)
    ?.set({ 'rate-amount-broker': 0.125 });

  await visit(`/browse/branches/1/invoices/time-card-report?start-on=${day}&end-on=${day}`);
  const cells = await screen.findAllByRole('cell', { name: card?.id });
  const rows = cells.map((cell) =>
    [...(cell.closest('tr')?.cells ?? [])].map(({ textContent }) => textContent),
  );
  expect(rows).toEqual([expect.arrayContaining(['0.125']), expect.arrayContaining(['missing'])]);

  for (const [away, customerId] of [
    ['/browse/branches/1/customers', '1'],
    ['/browse/branches/1/customers/1/job-sites', '2'],
  ] as const) {
    await visit(
      `/browse/branches/1/customers/1/invoices/time-card-report?start-on=${day}&end-on=${day}&selected-entity-ids=${trucker}`,
    );
    await screen.findByRole('heading', { name: 'Time Card Report' });
    await visit(away);
    router.transitionTo('browse.branches.show.customers.show.invoices.time-card-report', {
      params: { branch_id: '1', customer_id: customerId },
    });
    await router.settled();
    expect(router.current?.address, away).not.toContain('selected-entity-ids');
  }
});

test("a contractor's report has the cards of customers whose default it is", async () => {
  const { demo, visit } = await startApp({ at: '/browse' });
  const [card] = demo.db.where('time-cards', { customer: 1, status: 'approved' });
  const contractor = demo.db.get('customers', 1).one('default-contractor');
  const day = demo.db.calendar.dayOf(card?.text('start-at') ?? '');

  await visit(
    `/browse/branches/1/invoices/time-card-report?start-on=${day}&end-on=${day}&selected-entity-type=contractor&selected-entity-ids=${contractor?.id}`,
  );
  const [cell] = await screen.findAllByRole('cell', { name: card?.id });
  expect(cell?.closest('tr')).toHaveTextContent(contractor?.text('name') ?? 'none');
});

test('the PDF has the order that the user has given the table', async () => {
  const { app, user, demo, visit } = await startApp({
    at: '/browse',
    // Tests cannot read photos.
    prepare: ({ db }) => db.all('file-attachments').forEach((file) => file.remove()),
  });
  const [card] = demo.db.where('time-cards', { broker: 1, status: 'approved' });
  const day = demo.db.calendar.dayOf(card?.text('start-at') ?? '');
  await visit(`/browse/branches/1/invoices/time-card-report?start-on=${day}&end-on=${day}`);
  const table = await screen.findByRole<HTMLTableElement>('table', { name: 'Time Cards' });
  const idsInTable = () =>
    uniq(
      readTable(table)
        .slice(1, -1)
        .map(([id]) => id),
    );
  const asLoaded = idsInTable();
  await user.click(within(table).getByRole('button', { name: 'Amount' }));
  expect(idsInTable()).not.toEqual(asLoaded);

  const print = vi.spyOn(app.use(Page), 'download').mockResolvedValue();
  await user.click(screen.getByRole('button', { name: 'Export PDF' }));
  await waitFor(() => expect(print).toHaveBeenCalled());
  const text = (await print.mock.calls[0]?.[0].text()) ?? '';
  const ids = [...text.matchAll(/\((\d+)\) Tj/g)]
    .map(([, id]) => id)
    .filter((id) => asLoaded.includes(id ?? ''));
  expect(uniq(ids)).toEqual(idsInTable());
});
