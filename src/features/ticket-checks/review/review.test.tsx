import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { readingOf } from '@demo/domains/tickets/readings';
import { tonsOfTickets } from '@demo/domains/tickets/tickets';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { range } from '@lib/lists/range';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { QUERY_OPTIONS } from '@records/user-sourced-tickets/query-options';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import readWorkbook from 'read-excel-file/universal';
import { expect, it, vi } from 'vitest';
import { isUserSourced, TICKET_TYPE } from './listed-ticket';
import { SearchFilters } from './search/search-filters';
import { Corrections } from './table/corrections';
import { NarrowableTickets } from './table/narrowable-tickets';
import { TicketChecking } from './table/ticket-checking';
import { ticketColumns } from './table/ticket-columns';
import { effectiveDays } from './ticket-groups';
import { TicketLoader } from './ticket-loader';
import { type ReviewFilters, TicketReview } from './ticket-review';

const NOTHING: readonly string[] = [];

const SUBMITTED: ReviewFilters = {
  showTransactionStatuses: 'submitted',
  showTransactionSources: 'user',
  startOn: '',
  endOn: '',
  loadOnInit: '',
  materialType: '',
  materialSupplier: '',
  materialSite: '',
  customer: '',
  trucker: '',
  driver: '',
  plan: '',
  jobSite: '',
  status: '',
};

it('corrects a quantity against its photo before accepting, and sends none that is negative or not a number', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted', { source: liveShiftOf(db).one('seller-operations-contact') });
  // The truck was weighed empty after it was weighed loaded, so the quantity is negative.
  ticket.many('material-unit-of-measure-quantities')[0]?.set({ quantity: -21 });
  db.add('file-attachments', {
    'attached-to': ticket,
    'file-name': 'a.jpg',
    'object-key': 'a',
    _reading: readingOf(ticket, 21),
  });
  db.add('rates', {
    rated: liveShiftOf(db).one('tender'),
    'service-type-unit-of-measure': 1,
    'price-per-unit': 95,
  });
  const name = `Details of ticket ${ticket.text('ticket-number')}`;

  // Another driver's ticket has the same number.
  addLiveTicket(db, 'accepted', { 'ticket-number': ticket.text('ticket-number') });

  await visit(`/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`);
  await user.click(await screen.findByRole('button', { name }));
  await screen.findByText('Photo reads 21.00');
  await screen.findByText('Another load has this ticket number');
  await user.click(screen.getByRole('switch', { name: 'Show rates' }));
  await screen.findByText('$95.00');

  expect(screen.getByRole('button', { name: 'Accept' })).toBeDisabled();
  expect(screen.getByRole('button', { name: 'Reject…' })).toBeEnabled();

  const quantity = screen.getByLabelText('Quantity (ton)');
  await user.clear(quantity);
  await user.type(quantity, '20,45');
  await user.click(await screen.findByRole('button', { name: 'Accept' }));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);

  await user.clear(quantity);
  await user.type(quantity, '21');
  await user.click(screen.getByRole('button', { name: 'Accept' }));

  await waitFor(() => expect(screen.queryByRole('button', { name })).toBeNull());
  expect([ticket.text('status'), tonsOfTickets([ticket])]).toEqual(['accepted', 21]);
});

it('accepts a ticket whose corrected number another load has only at the second try', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  addLiveTicket(demo.db, 'accepted', { source, 'ticket-number': '10243' });
  const twin = addLiveTicket(demo.db, 'submitted', { source, 'ticket-number': '10243' });
  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );
  await user.click(await screen.findByRole('button', { name: 'Details of ticket 10243' }));
  const correct = async (number: string, button: string) => {
    await user.clear(screen.getByLabelText('Ticket number'));
    await user.type(screen.getByLabelText('Ticket number'), number);
    await user.click(screen.getByRole('button', { name: button }));
  };
  const notice = 'Another load has this ticket number';
  await screen.findByText(notice);

  await correct('10234', 'Save Corrections');
  await waitFor(() => expect(screen.queryByText(notice)).toBeNull());
  await correct('10243', 'Accept');
  await screen.findByText(/^Another load has the corrected ticket number/);
  await screen.findByText(notice);
  expect(twin.text('status')).toBe('submitted');

  await user.click(screen.getByRole('button', { name: 'Accept' }));
  await waitFor(() => expect(twin.text('status')).toBe('accepted'));
});

it.each([
  ['planner', true],
  ['customer', false],
] as const)("leads into the trucker's company from a ticket, as the %s: %s", async (as, isOpen) => {
  const { user, demo, visit } = await startApp({ as });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted', { source: liveShiftOf(db).one('seller-operations-contact') });

  await visit(`/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`);
  const name = `Details of ticket ${ticket.text('ticket-number')}`;
  await user.click(await screen.findByRole('button', { name }));
  await screen.findByRole('heading', { name: 'Check' });

  expect(screen.queryByRole('link', { name: 'Open Ticket' }) !== null).toBe(isOpen);
});

it('rejects a ticket only after a moment in which the user can cancel', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted', { source: liveShiftOf(db).one('seller-operations-contact') });
  await visit(`/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`);
  const details = { name: `Details of ticket ${ticket.text('ticket-number')}` };
  await user.click(await screen.findByRole('button', details));

  async function reject() {
    await user.click(await screen.findByRole('button', { name: 'Reject…' }));
    await user.click(await screen.findByRole('menuitem', { name: 'The photo is missing.' }));
    await screen.findByText('Rejected in a moment');
  }

  await reject();
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await waitFor(() => expect(screen.getByRole('button', { name: 'Accept' })).toBeEnabled());
  const rejections = () => demo.requests.filter(({ address }) => address.includes('-rejections'));
  expect(rejections()).toHaveLength(0);

  // Folding the ticket is no cancellation.
  await reject();
  await user.click(screen.getByRole('button', details));
  await waitFor(() => expect(screen.queryByRole('button', details)).toBeNull());
  expect([ticket.text('status'), rejections().length]).toEqual(['rejected', 1]);
});

it('does not reject a ticket that the user has folded, opened again and accepted instead', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const row = addLiveTicket(demo.db, 'submitted', { source: 'User|5' });
  const [ticket] = await spawn(app, () => app.use(TicketLoader).query({ id: row.id }));
  const corrections = new Corrections(app, {});
  const open = () => new TicketChecking(app, { ticket: ticket as UserSourcedTicket, corrections });

  const rejection = open().saveTask.perform('rejected');
  await open().saveTask.perform('accepted');
  await rejection;
  expect(row.text('status')).toBe('accepted');
});

it.each([403, 500])(
  'lets a ticket be accepted while the others of its number cannot be read (%i)',
  async (status) => {
    const { user, demo, visit } = await startApp({ as: 'planner' });
    const { db } = demo;
    const ticket = addLiveTicket(db, 'submitted', {
      source: liveShiftOf(db).one('seller-operations-contact'),
    });
    demo.faults.add({ path: 'filter[ticket-number]', status });

    await visit(`/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`);
    const name = `Details of ticket ${ticket.text('ticket-number')}`;
    await user.click(await screen.findByRole('button', { name }));
    await screen.findByText('The ticket number could not be checked');
    demo.faults.clear();
    await user.click(screen.getByRole('button', { name: 'Try again' }));
    await waitFor(() => expect(screen.queryByText('The ticket number could not be checked')).toBeNull());
    await user.click(await screen.findByRole('button', { name: 'Accept' }));

    await waitFor(() => expect(ticket.text('status')).toBe('accepted'));
  },
);

it('has a photo read that nobody has read yet, when an administrator opens its ticket', async () => {
  const { user, demo, visit } = await startApp({ as: 'admin' });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted', { source: liveShiftOf(db).one('seller-operations-contact') });
  db.add('file-attachments', { 'attached-to': ticket, 'file-name': 'a.jpg', 'object-key': 'a' });

  await visit(`/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`);
  await user.click(
    await screen.findByRole('button', { name: `Details of ticket ${ticket.text('ticket-number')}` }),
  );
  await screen.findAllByText('On photo: 98% sure');
});

it.each([
  ['user', true],
  ['user-sourced-material-transaction.user', true],
  ['user-sourced-material-transaction.raw-material-transaction', false],
  ['user-sourced-material-transaction.ticket-report-dispatch', false],
])('a ticket from a %s counts as entered by hand: %s', (sourceModelName, expected) => {
  expect(isUserSourced({ sourceModelName } as UserSourcedTicket)).toBe(expected);
});

it.each([
  ['submitted', '2026-05-11'],
  ['rejected', '2026-06-10'],
])('lists tickets that are %s from %s on, where no days are chosen', (showTransactionStatuses, startOn) => {
  const filters = { ...SUBMITTED, showTransactionStatuses };
  expect(effectiveDays(filters, '2026-06-10')).toEqual({ startOn, endOn: '2026-06-10' });
});

it('names those older tickets that "Show" leaves out, until none is left', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/material-transactions',
    prepare({ db }) {
      const source = liveShiftOf(db).one('seller-operations-contact');
      for (const days of range(101, 201))
        addLiveTicket(db, 'submitted', { source, 'transaction-at': db.calendar.at(-days) });
    },
  });

  await screen.findByText('At least 100 older tickets wait, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByText('1 older ticket waits, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await waitFor(() => expect(screen.queryByText(/older tickets? waits?/)).toBeNull());
});

it('sums up the tickets as a total only once all of them have been loaded', async () => {
  const { demo, user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/material-transactions',
    prepare(server) {
      const { db } = server;
      const source = liveShiftOf(db).one('seller-operations-contact');
      for (const minutes of range(1, 30))
        addLiveTicket(db, 'submitted', { source, 'transaction-at': db.calendar.minutesAfter(-minutes) });
      server.pageCap = { rows: 25 };
      server.faults.add({ path: /material-transactions\?.*page\[offset\]=24/, status: 422 });
    },
  });

  await screen.findByRole('checkbox', { name: 'Select all 25 tickets' });
  const retry = await screen.findByRole('button', { name: 'Try again' });
  await screen.findByRole('cell', { name: 'So far' });

  demo.faults.clear();
  await user.click(retry);
  await screen.findByRole('cell', { name: 'Total' });
});

it('says how many tickets were sent back, leads to them all, and exports only those of the chosen trucker', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const source = liveShiftOf(db).one('seller-operations-contact');
  const [ticket] = [-40, -31].map((days) =>
    addLiveTicket(db, 'rejected', { source, 'transaction-at': db.calendar.at(days) }),
  );

  const trucker = liveShiftOf(db).one('accepted-trucker');
  await visit(`/browse/branches/1/truckers/${trucker?.id}/material-transactions`);
  await screen.findByText(/sent-back tickets wait, too/);
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByRole('button', { name: `Details of ticket ${ticket?.text('ticket-number')}` });
  expect(screen.queryByText(/older/)).toBeNull();

  const download = vi.spyOn(app.use(Page), 'download').mockResolvedValue();
  const listing = `/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`;
  await visit(`${listing}?showTransactionStatuses=rejected&startOn=2000-01-01&trucker=0`);
  await screen.findByText('No such tickets');
  await user.click(screen.getByRole('button', { name: 'Export' }));
  await waitFor(() => expect(download).toHaveBeenCalled());
  const file = download.mock.calls[0]?.[0];
  const [sheet] = file ? await readWorkbook(await file.arrayBuffer()) : [];
  expect(sheet?.data).toHaveLength(1);
});

it("lists the tickets of a branch's own suppliers, and searches its customers by name", async () => {
  const { app, user, demo, show, store } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const [own, foreign] = [1, 2].map((broker) =>
    addLiveTicket(db, 'submitted', {
      source: 'User|5',
      'material-site': db.add('material-sites', {
        name: `Pit ${broker}`,
        'material-supplier': db.add('material-suppliers', { name: 'Supplier', broker }),
      }),
    }),
  );
  const organization = { type: 'broker', id: '1' } as const;
  const review = new TicketReview(app, { branchId: '1', organization, filters: SUBMITTED });
  await review.loading.wait();
  const ids = review.materialTransactions.map(({ id }) => id);
  expect([own, foreign].map((ticket) => ids.includes(ticket?.id ?? ''))).toEqual([true, false]);

  const heron = db.add('customers', { 'company-name': 'Heron Paving', broker: 1 });
  show(<SearchFilters review={review} />);
  await user.click(screen.getByRole('button', { name: 'Add Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Customer' }));
  expect(store.peek('user-sourced-material-transaction.customer', heron.id)).toBeUndefined();
  await user.click(screen.getByRole('combobox', { name: 'Customer' }));
  await user.keyboard('Heron');
  await user.click(await screen.findByRole('option', { name: 'Heron Paving' }));
  expect(screen.getByRole('combobox', { name: 'Customer' })).toHaveTextContent('Heron Paving');
});

it('names the day of each plan that it offers, because a job has the same name on all its days', async () => {
  const customer = '/browse/branches/1/customers/1';
  const { user, visit } = await startApp({
    as: 'planner',
    at: `${customer}/material-transactions`,
    prepare({ db }) {
      for (const day of [-2, -1])
        addPlan(db.get('job-sites', 1), {
          'job-name': 'Heron Bridge',
          'start-on': db.calendar.day(day),
          status: 'approved',
        });
    },
  });
  async function expectDays(select: HTMLElement | undefined) {
    await user.click(select ?? document.body);
    await user.keyboard('Heron');
    const offered = await screen.findAllByRole('option', { name: /Heron Bridge/ });
    const days = offered.map((option) => /Mon, Jun 8|Tue, Jun 9/.exec(option.textContent)?.[0]);
    expect(new Set(days)).toEqual(new Set(['Mon, Jun 8', 'Tue, Jun 9']));
    await user.keyboard('{Escape}');
  }

  await user.click(await screen.findByRole('button', { name: 'Add Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Plan' }));
  await user.type(screen.getByRole('textbox', { name: 'Job name or number' }), 'heron');
  await expectDays(screen.getByRole('combobox', { name: 'Plan' }));

  await user.click(screen.getByRole('button', { name: 'Narrow' }));
  await expectDays(screen.getAllByRole('combobox', { name: 'Plan' }).at(-1));

  await visit(`${customer}/proof-of-delivery`);
  await expectDays(await screen.findByRole('combobox', { name: 'Plan' }));
});

it('asks for nothing when there is no ticket to ask about', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const loader = app.use(TicketLoader);
  const before = demo.requests.length;

  await spawn(loader, () => loader.query({ id: '0' }));
  expect(demo.requests.slice(before).map(({ address }) => address.split('?')[0])).toEqual([
    '/v1/material-transactions',
  ]);
});

it('shows and totals tons, whatever else is counted on a ticket, and cubic yards apart from them', async () => {
  const { demo, show, store } = await startPiece({ as: 'planner' });
  const row = addLiveTicket(demo.db, 'submitted');
  const unweighed = addLiveTicket(demo.db, 'submitted');
  unweighed.many('material-unit-of-measure-quantities')[0]?.set({
    quantity: 12,
    'unit-of-measure': demo.db.where('unit-of-measures', { name: 'Cubic Yard' })[0],
  });
  for (const ticket of [row, unweighed])
    demo.db.add('material-unit-of-measure-quantities', {
      'material-transaction': ticket,
      quantity: 1,
      'unit-of-measure': demo.db.where('unit-of-measures', { name: 'Load' })[0],
    });
  await store.query(TICKET_TYPE, { ...QUERY_OPTIONS, filter: { id: `${row.id},${unweighed.id}` } });
  show(<NarrowableTickets tickets={store.peekAll(TICKET_TYPE)} brokerId="1" hiddenColumns={NOTHING} />);

  for (const quantity of ['20.00', '12.00', '20.00 Tons 12.00 Cubic Yards'])
    expect(await screen.findByRole('cell', { name: quantity })).toBeVisible();
});

it('lists rejected and voided tickets, but leaves them out of the totals', async () => {
  const { demo, show, store } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const tickets = [
    addLiveTicket(db, 'accepted'),
    addLiveTicket(db, 'rejected'),
    addLiveTicket(db, 'accepted', { 'is-voided': true }),
  ];
  for (const ticket of tickets)
    db.add('material-transaction-diversions', {
      'material-transaction': ticket,
      'diverted-tons-explicit': 5,
    });
  await store.query(TICKET_TYPE, {
    ...QUERY_OPTIONS,
    filter: { id: tickets.map(({ id }) => id).join(',') },
  });
  show(<NarrowableTickets tickets={store.peekAll(TICKET_TYPE)} brokerId="1" hiddenColumns={NOTHING} />);

  for (const status of ['Accepted', 'Rejected', 'Voided'])
    expect(await screen.findByRole('cell', { name: status })).toBeVisible();
  expect(screen.getByRole('row', { name: /^Total/ })).toHaveTextContent('Total20.005.00');
});

it('exports only the selected tickets with a formatter, and lists the file', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  const [chosen] = [1, 2].map(() => addLiveTicket(demo.db, 'submitted', { source }));
  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );

  await user.click(
    await screen.findByRole('checkbox', { name: new RegExp(`ticket ${chosen?.text('ticket-number')}$`) }),
  );
  await user.click(screen.getByRole('button', { name: 'Export with a Formatter' }));
  await user.click(await screen.findByRole('radio', { name: 'Scale House CSV' }));
  await user.click(screen.getByRole('button', { name: 'Create Scale House CSV' }));

  await screen.findByText('Processing');
  const created = demo.db.all('material-transactions-exports').at(-1);
  expect(created?.many('material-transactions')).toEqual([chosen]);
});

it('names a ticket whose cost code was refused, and gives the code of the next try to all', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  const tickets = [1, 2].map(() => addLiveTicket(demo.db, 'submitted', { source }));
  const [first, second] = livePlanOf(demo.db).many('project.project-cost-codes.cost-code') as [Row, Row];
  const save = async (code: Row) => {
    await pickOption(user, /^Cost code/, new RegExp(`^${code.text('code')}`));
    await user.click(screen.getByRole('button', { name: 'Save' }));
  };

  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );
  for (const ticket of tickets)
    await user.click(
      await screen.findByRole('checkbox', { name: `Select ticket ${ticket.text('ticket-number')}` }),
    );
  await user.click(screen.getByRole('button', { name: 'Set Cost Code' }));
  const path = '/v1/material-transaction-cost-code-allocations';
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'Locked', times: 1 });
  await save(first);
  await screen.findByText(new RegExp(`Ticket ${tickets[0]?.text('ticket-number')}: Locked`, 'i'));

  await save(second);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  for (const ticket of tickets)
    expect(ticket.one('material-transaction-cost-code-allocation')?.get('details')).toEqual([
      { cost_code_id: Number(second.id), percentage: 1 },
    ]);
  expect(screen.getAllByText(new RegExp(`^${second.text('code')}: `))).toHaveLength(tickets.length);
  expect(flashTexts(app)).toEqual([]);
});

it('keeps a correction when its row is folded, drops it with the list, and finishes a verdict', async () => {
  const { user, demo, store, app, visit } = await startApp({ as: 'planner' });
  const row = addLiveTicket(demo.db, 'submitted', {
    source: liveShiftOf(demo.db).one('seller-operations-contact'),
  });
  const number = row.text('ticket-number');
  const listing = `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}`;
  await visit(`${listing}/material-transactions`);
  const details = await screen.findByRole('button', { name: `Details of ticket ${number}` });

  await user.click(details);
  await user.type(await screen.findByLabelText('Ticket number'), '9');
  await user.click(screen.getByRole('button', { name: `Details of ticket ${number}9` }));
  await screen.findByText('Not saved');
  expect(screen.queryByLabelText('Ticket number')).toBeNull();
  expect(app.use(UnsavedWork).isEmpty).toBe(false);

  await visit(listing);
  expect(store.peek(TICKET_TYPE, row.id)?.ticketNumber).toBe(number);

  await visit(`${listing}/material-transactions`);
  await user.click(await screen.findByRole('button', { name: `Details of ticket ${number}` }));
  await user.type(await screen.findByLabelText('Ticket number'), '9');
  const release = demo.faults.hold({ method: 'PATCH' });
  await user.click(await screen.findByRole('button', { name: 'Accept' }));
  await visit(listing);
  release();
  await waitFor(() => expect(row.text('status')).toBe('accepted'));
  expect(row.text('ticket-number')).toBe(`${number}9`);
});

it('saves a correction by Enter, and none that is no number', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  const ticket = addLiveTicket(demo.db, 'submitted', { source, 'ticket-number': 'T-1' });
  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );

  await user.click(await screen.findByRole('button', { name: 'Details of ticket T-1' }));
  const quantity = await screen.findByLabelText('Quantity (ton)');
  await user.clear(quantity);
  await user.type(quantity, '23,5{Enter}{Backspace>2/}.5{Enter}');
  await waitFor(() => expect(tonsOfTickets([ticket])).toBe(23.5));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toHaveLength(1);
  expect(ticket.text('status')).toBe('submitted');
});

it('keeps a correction while the user searches for another ticket', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  for (const number of ['T-1', 'T-2'])
    addLiveTicket(demo.db, 'submitted', { source, 'ticket-number': number });
  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );

  await user.click(await screen.findByRole('button', { name: 'Details of ticket T-1' }));
  await user.type(await screen.findByLabelText('Quantity (ton)'), '5');
  await user.click(screen.getByRole('button', { name: 'Details of ticket T-1' }));

  await user.click(screen.getByRole('button', { name: 'Add Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Ticket number' }));
  const search = screen.getByLabelText('Ticket number');
  await user.type(search, 'T-2{Enter}');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Details of ticket T-1' })).toBeNull());
  await screen.findByRole('button', { name: 'Details of ticket T-2' });

  await user.clear(search);
  await user.type(search, '{Enter}');
  await screen.findByText('Not saved');
});

it('still lists a ticket that the user is correcting when a colleague accepts it', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  const [corrected, other] = [1, 2].map(() => addLiveTicket(demo.db, 'submitted', { source }));
  const detailsOf = (row: Row | undefined) =>
    screen.queryByRole('button', { name: new RegExp(`^Details of ticket ${row?.text('ticket-number')}`) });
  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );
  await user.click(await waitFor(() => detailsOf(corrected) as HTMLElement));
  await user.type(await screen.findByLabelText('Ticket number'), '9');

  for (const row of [corrected, other]) row?.set({ status: 'accepted' });
  await spawn(app, () => app.use(TicketLoader).query({ id: `${corrected?.id},${other?.id}` }));
  await waitFor(() => expect(detailsOf(other)).toBeNull());
  expect(detailsOf(corrected)).toBeVisible();
});

it('says that more are coming while it has only the tickets that other screens have brought', async () => {
  const { app, demo, visit } = await startApp({ as: 'planner' });
  const row = addLiveTicket(demo.db, 'submitted', {
    source: liveShiftOf(demo.db).one('seller-operations-contact'),
  });
  const loader = app.use(TicketLoader);
  await spawn(loader, () => loader.query({ id: row.id }));

  const release = demo.faults.hold({ path: '/v1/material-transactions' });
  await visit(
    `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`,
  );
  await screen.findByRole('button', { name: `Details of ticket ${row.text('ticket-number')}` });
  expect(screen.getByRole('img', { name: 'Loading' })).toBeVisible();

  release();
  await waitFor(() => expect(screen.queryByRole('img', { name: 'Loading' })).toBeNull());
});

it('learns of a listed ticket that changed before a filter was first fetched', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const loader = app.use(TicketLoader);
  const row = addLiveTicket(demo.db, 'submitted');
  const listed = await spawn(loader, () => loader.query({ id: row.id }));

  row.set({ status: 'accepted', 'updated-at': demo.db.calendar.minutesAfter(-60) });
  await spawn(loader, () => loader.fetchChanges({ status: 'submitted' }, listed));
  expect(listed[0]?.status).toBe('accepted');
});

it('learns that someone else accepted a listed ticket, and exports the name of its site', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const loader = app.use(TicketLoader);
  const row = addLiveTicket(demo.db, 'submitted');
  const listed = await spawn(loader, () => loader.query({ id: row.id }));
  const fetchSubmitted = () => spawn(loader, () => loader.fetchChanges({ status: 'submitted' }, listed));

  await fetchSubmitted();
  row.set({ status: 'accepted', 'updated-at': demo.db.calendar.minutesAfter(1) });
  await fetchSubmitted();

  const cells = listed.map((ticket) =>
    Object.fromEntries(ticketColumns([]).map(({ title, text }) => [title, text(ticket)])),
  );
  expect(cells).toMatchObject([
    { Status: 'accepted', Quantity: 20, 'Material Site': row.one('material-site')?.text('name') },
  ]);
});

it('finds a plan by a link to it, which is read and not followed', async () => {
  const { user, demo, visit, router } = await startApp({ as: 'planner' });
  const plan = livePlanOf(demo.db);
  const listing = `/browse/branches/1/customers/${plan.one('customer')?.id}/material-transactions`;
  await visit(listing);

  await user.click(await screen.findByRole('button', { name: 'Add Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Plan' }));
  await user.click(screen.getByLabelText('Plan id or link'));
  await user.paste(
    `https://elsewhere.example/#${listing.replace('material-transactions', 'job-production-plans')}/${plan.id}`,
  );
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes(`filter[id]=${plan.id}`))).toBe(true),
  );
  await pickOption(user, 'Plan', new RegExp(plan.text('job-name')));
  await user.click(screen.getByRole('button', { name: 'Find Tickets' }));

  await waitFor(() => expect(router.current?.address).toBe(`${listing}?plan=${plan.id}`));
});

it('says that a search among all statuses found nothing, without loading all tickets, and folds to what was searched', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const customerId = livePlanOf(demo.db).one('customer')?.id;
  await visit(`/browse/branches/1/customers/${customerId}/material-transactions?showTransactionStatuses=all`);
  await screen.findByRole('button', { name: 'Load All Tickets' });

  await user.click(screen.getByRole('button', { name: 'Add Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Ticket number' }));
  await user.type(screen.getByLabelText('Ticket number'), 'none');
  const folded = screen.getByRole('button', { name: /^All Statuses · Entered by hand · / });
  expect(folded).not.toHaveTextContent('Ticket number');

  await user.click(screen.getByRole('button', { name: 'Find Tickets' }));
  await screen.findByText('No such tickets');
  expect(folded).toHaveTextContent('Ticket number');
});

it('lists all tickets again when the choices that hid some of them are put away', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const source = liveShiftOf(demo.db).one('seller-operations-contact');
  const name = `Details of ticket ${addLiveTicket(demo.db, 'submitted', { source }).text('ticket-number')}`;
  const customerId = livePlanOf(demo.db).one('customer')?.id;

  await visit(`/browse/branches/1/customers/${customerId}/material-transactions?driver=0`);
  await screen.findByText('No such tickets');
  await user.click(screen.getByRole('button', { name: 'Narrow' }));
  await screen.findByRole('button', { name });
});

it('drops what an earlier search has found, and exports the tickets of the filter whatever is searched for', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const [found, other] = [1, 2].map(() => addLiveTicket(demo.db, 'submitted', { source: 'User|5' }));
  const id = livePlanOf(demo.db).one('customer')?.id ?? '';
  const organization = { type: 'customer', id } as const;
  const review = new TicketReview(app, { branchId: '1', organization, filters: SUBMITTED });

  review.find({ ...review.search, ticketNumber: found?.text('ticket-number') ?? '' });
  await review.loading.wait();
  expect(review.materialTransactions.map((ticket) => ticket.id)).toEqual([found?.id]);

  review.find({ ...review.search, ticketNumber: 'none' });
  expect(review.materialTransactions).toEqual([]);

  const exported = await spawn(app, () => review.ticketsToExport());
  expect(exported.map((ticket) => ticket.id)).toEqual(expect.arrayContaining([found?.id, other?.id]));
});

it('exports the tickets of every status although the user has not loaded them yet, and those that came in since', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const source = 'User|5';
  const tickets = [
    addLiveTicket(demo.db, 'submitted', { source }),
    addLiveTicket(demo.db, 'rejected', { source }),
  ];
  const id = livePlanOf(demo.db).one('customer')?.id ?? '';
  const filters = { ...SUBMITTED, showTransactionStatuses: 'all' };
  const review = new TicketReview(app, { branchId: '1', organization: { type: 'customer', id }, filters });

  const exportedIds = async () =>
    (await spawn(app, () => review.ticketsToExport())).map((ticket) => ticket.id);
  expect(await exportedIds()).toEqual(expect.arrayContaining(tickets.map((ticket) => ticket.id)));

  const late = addLiveTicket(demo.db, 'submitted', { source });
  expect(await exportedIds()).toContain(late.id);
});
