import { spawn } from '@core/tasks/spawn';
import { Server } from '@data/server/server';
import type { Row, Values } from '@demo/database/row';
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { addMember } from '@demo/domains/people/members';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addDays } from '@lib/dates/day';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test, vi } from 'vitest';
import { ManagementLoader } from './management-loader';
import { sortQuantityLabels } from './plan-group/plan-group-state';

const PAGE = '/browse/branches/1/time-card-management';
const DAYS_AGO = 40;

/** A day long past, with one plan of one shift on it. */
async function start(as: DemoUser = 'planner') {
  const app = await startApp({ as });
  const { db } = app.demo;
  const startAt = db.calendar.at(-DAYS_AGO, '07:00');
  const { plan, shift } = addWorkingShift(db, startAt);
  plan.set({ status: 'approved' });

  const addCard = (status: string) =>
    db.add('time-cards', {
      'tender-job-schedule-shift': shift,
      status,
      'start-at': startAt,
      'end-at': db.calendar.minutesAfter(480, startAt),
    });
  const act = async (item: string) => {
    await app.user.click(await screen.findByRole('button', { name: /^Actions for/ }));
    await app.user.click(await screen.findByRole('menuitem', { name: item }));
  };

  return { ...app, db, plan, shift, addCard, act, at: `${PAGE}?startOn=${plan.text('start-on')}` };
}

test('a past day shows only its own plans, and leaves out of the second pass only those of the first', async () => {
  const { visit, networkIdle, demo, plan, at } = await start();
  await visit(PAGE);
  await screen.findByRole('table', { name: 'Time cards' });

  await visit(at);
  await networkIdle();

  expect(within(await screen.findByRole('list', { name: 'Plans' })).getAllByRole('listitem')).toHaveLength(1);
  const second = demo.requests.findLast(({ address }) => /practically.start.on]/.test(address));
  expect(second?.address.match(/not.id]=([\d,]*)/)?.[1]).toBe(plan.id);
});

test('an abandoned plan still has its time cards', async () => {
  const { app, plan, addCard } = await start();
  addCard('approved');
  plan.set({ status: 'abandoned' });

  const loader = app.use(ManagementLoader);
  const managed = await spawn(loader, () => loader.loadPlan(plan.id));
  expect(managed?.acceptedBrokerTenderJobScheduleShifts).toHaveLength(1);
});

test.each([
  ['shifts', 'Shifts without a time card'],
  ['payroll', 'Time cards to certify'],
])(
  'what a customer still has open (%s) leads to its own pages, not to those of a trucker',
  async (tab, name) => {
    await startApp({
      as: 'customer',
      at: `/browse/branches/1/customers/1/time-card-management?openCardsTab=${tab}`,
      // The links must also be right for a user who belongs to a trucker as well.
      prepare: ({ db }) => addMember(db.get('truckers', 2), db.get('users', DEMO_USERS.customer.id)),
    });

    const [link] = within(await screen.findByRole('list', { name })).getAllByRole('link');
    expect(link?.getAttribute('href')).toMatch(/\/customers\/1\/shifts\/\d+/);
  },
);

test('a card that a customer was sent ten days after its shift is named, and one click away', async () => {
  const { user, demo } = await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1/time-card-management',
    prepare({ db }) {
      for (const card of db.where('time-cards', { status: 'submitted' })) card.set({ status: 'approved' });
      const { shift } = addWorkingShift(db, db.calendar.at(-10, '07:00'));
      db.add('time-cards', {
        'tender-job-schedule-shift': shift,
        status: 'submitted',
        'start-at': db.calendar.at(-10, '07:00'),
        'end-at': db.calendar.at(-10, '15:00'),
      });
    },
  });

  const notice = (await screen.findByText('1 earlier time card waits, too.')).closest<HTMLElement>(
    '[data-tone]',
  );
  expect(screen.getByRole('tab', { name: /^To Approve/ })).toHaveTextContent(/^To Approve0?$/);
  await user.click(within(notice ?? document.body).getByRole('button', { name: 'Show' }));

  const [late] = demo.db.where('time-cards', { status: 'submitted' });
  const table = within(await screen.findByRole('table', { name: 'Time cards to review' }));
  expect(table.getAllByRole('link')[0]?.getAttribute('href')).toMatch(`/time-cards/${late?.id}`);
});

test('on a phone, what a customer still has open is folded above the plans', async () => {
  vi.spyOn(window, 'matchMedia').mockImplementation(
    (query) => ({ matches: query.includes('max-width: 576px') }) as MediaQueryList,
  );
  const { user } = await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1/time-card-management',
  });

  await user.click(await screen.findByRole('button', { name: 'Show What Is Open' }));
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Show What Is Open' })).toBeNull());
});

test('no card of a plan counts as approved, or as missing, while its shifts are on their way', async () => {
  const { visit, demo, addCard, at } = await start();
  addCard('approved');
  const release = demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
  await visit(at);
  const plans = await screen.findByRole('list', { name: 'Plans' });
  expect(plans).not.toHaveTextContent('approved');

  release();
  await waitFor(() => expect(plans).toHaveTextContent('1 of 1 approved'));
});

test('the plans of the day show although those that run into it cannot be loaded', async () => {
  const { visit, demo, at, user } = await start();
  demo.faults.add({ path: 'practically_start_on', status: 500, times: 1 });
  await visit(at);

  await screen.findByText('Plans that began on an earlier day could not be loaded');
  await screen.findByRole('table', { name: 'Time cards' });
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(screen.queryByText(/earlier day could not/)).toBeNull());
  screen.getByRole('table', { name: 'Time cards' });
});

test('the shifts of a day that was left are waited for no longer', async () => {
  const { app, demo } = await startServices();
  demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
  const { today } = demo.db.calendar;
  const load = spawn(app, () => app.use(ManagementLoader).loadRange({ broker: '1' }, today, null));
  await expect.poll(() => JSON.stringify(demo.requests)).toContain('/v1/tender-job-schedule-shifts');

  load.cancel();
  await expect.poll(() => app.use(Server).isReading).toBe(false);
});

test('a customer chooses several days and approves a card, which then folds', async () => {
  const { visit, user, plan, addCard, act } = await start('customer');
  const card = addCard('submitted');
  const startOn = plan.text('start-on');
  const page = PAGE.replace('branches/1', `branches/1/customers/${plan.one('customer')?.id}`);

  await visit(`${page}?startOn=${startOn}&endOn=${addDays(startOn, 1)}`);
  await act('Review');
  await user.click(await screen.findByRole('button', { name: 'Approve' }));

  await waitFor(() => expect(screen.queryByRole('textbox', { name: 'Comment' })).toBeNull());
  expect(card.text('status')).toBe('approved');
  expect(screen.getByRole('button', { name: 'Dale Kowalczyk' })).toHaveFocus();
});

test.each([
  ['customer', true],
  ['broker', false],
])("a customer reads that a card lacks the %s's rate: %s", async (side, isTold) => {
  const { visit, networkIdle, db, plan, addCard } = await start('customer');
  db.add('service-type-unit-of-measure-quantities', {
    quantifies: addCard('submitted'),
    quantity: 2,
    [`rate-status-${side}`]: 'missing',
  });
  const page = PAGE.replace('branches/1', `branches/1/customers/${plan.one('customer')?.id}`);

  await visit(`${page}?startOn=${plan.text('start-on')}`);
  await screen.findByRole('button', { name: /^Actions for/ });
  await networkIdle();

  expect(screen.queryByText('No rate') !== null).toBe(isTold);
});

test("a customer reads a card's hours and quantities as it is billed, and nothing of what the trucker is paid", async () => {
  const { visit, db, store, plan, addCard } = await start('customer');
  const card = addCard('submitted').set({ 'trucker-travel-minutes': 45 });
  const addLine = (name: string, values: Values) =>
    db.add('service-type-unit-of-measure-quantities', {
      quantifies: card,
      'service-type-unit-of-measure': db.where('service-type-unit-of-measures', { name })[0],
      quantity: 150,
      ...values,
    });
  addLine('Transportation Hour', { 'rate-amount-customer': 95, 'rate-status-broker': 'missing' });
  addLine('Shortfall Broker Amount', { 'rate-amount-broker': 1 });
  const page = PAGE.replace('branches/1', `branches/1/customers/${plan.one('customer')?.id}`);

  await visit(`${page}?startOn=${plan.text('start-on')}`);
  await screen.findByRole('columnheader', { name: 'Trans / hr' });

  expect(screen.getByRole('cell', { name: '8.00' })).toBeVisible();
  expect(screen.queryByRole('columnheader', { name: /^Short/ })).toBeNull();
  const lines = store.peekAll(
    'job-production-plan.time-card-management.service-type-unit-of-measure-quantity',
  );
  expect(lines.map(({ rateAmountBroker }) => rateAmountBroker ?? null)).toEqual([null, null]);
});

test.each(['before', 'after'])(
  'a card whose hours were changed %s the review was opened is approved only at a second look',
  async (when) => {
    const { visit, user, networkIdle, db, addCard, act, at } = await start();
    const card = addCard('submitted');
    const line = db.add('service-type-unit-of-measure-quantities', {
      quantifies: card,
      'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
        name: 'Transportation Hour',
      })[0],
      quantity: 8,
    });
    await visit(at);
    await screen.findByText('8.00');
    if (when === 'before') line.set({ quantity: 12 });
    await act('Review');
    const approve = await screen.findByRole('button', { name: 'Approve' });

    line.set({ quantity: 12 });
    await user.click(approve);
    await screen.findByText(/Somebody has changed this time card meanwhile/);
    expect(card.text('status')).toBe('submitted');

    await networkIdle();
    await user.click(approve);
    await waitFor(() => expect(card.text('status')).toBe('approved'));
  },
);

test('whoever goes on to a card’s times while it is being approved keeps what they enter, and their place', async () => {
  const { visit, user, demo, addCard, act, at } = await start();
  const card = addCard('submitted');
  await visit(at);
  await act('Review');
  const release = demo.faults.hold({ method: 'POST', path: '/v1/time-card-approvals' });
  await user.click(await screen.findByRole('button', { name: 'Approve' }));

  await act('Change Times');
  const comment = await screen.findByRole('textbox', { name: /^Comment/ });
  await user.type(comment, 'Lunch');
  release();
  await within(screen.getByRole('list', { name: 'Plans' })).findByText(/1 of 1 approved/);

  expect(card.text('status')).toBe('approved');
  expect(comment).toBeInTheDocument();
  expect(comment).toHaveFocus();
});

test('whoever allocates an invoiced card is told of its invoices; once they are voided it is only approved', async () => {
  const { visit, user, db, addCard, at } = await start();
  const invoice = db.add('trucker-invoices', { status: 'sent', 'time-cards': [addCard('approved')] });
  await visit(at);
  await screen.findByText('Invoiced');
  await user.click(screen.getByRole('button', { name: 'Allocate Cost Codes' }));
  await screen.findByText('1 time card. This also changes the subtotals of issued invoices.');
  await user.click(await screen.findByRole('button', { name: 'Cancel' }));

  invoice.set({ status: 'voided' });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  await waitFor(() => expect(screen.queryByText('Invoiced')).toBeNull());
});

test('times that are being changed are still there after a look at another plan', async () => {
  const { visit, user, db, shift, addCard, act, at } = await start();
  addCard('approved');
  const { plan: other } = addWorkingShift(db, shift.text('start-at'));
  other.set({ status: 'approved', 'job-name': 'Elm Court' });
  await visit(at);
  const select = async (name: RegExp) =>
    user.click(within(screen.getByRole('list', { name: 'Plans' })).getByRole('button', { name }));

  await screen.findByRole('list', { name: 'Plans' });
  await select(/Test Strip/);
  await act('Change Times');
  await user.type(await screen.findByRole('textbox', { name: /^Comment/ }), 'Lunch');
  await select(/Elm Court/);
  await screen.findByText('No card');
  expect(screen.queryByRole('textbox', { name: /^Comment/ })).toBeNull();

  await select(/Test Strip/);
  expect(await screen.findByRole('textbox', { name: /^Comment/ })).toHaveValue('Lunch');
});

test('times that are being changed are still there after a look at the review', async () => {
  const { visit, user, addCard, act, at } = await start();
  addCard('submitted');
  await visit(at);
  await act('Change Times');
  await user.type(await screen.findByRole('textbox', { name: /^Comment/ }), 'Lunch');

  await act('Review');
  await screen.findByRole('button', { name: 'Approve' });
  expect(screen.getByDisplayValue('Lunch')).not.toBeVisible();
  await act('Change Times');
  expect(await screen.findByDisplayValue('Lunch')).toBeVisible();

  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await act('Change Times');
  expect(await screen.findByRole('textbox', { name: /^Comment/ })).toHaveValue('');
});

test("a plan's crew shows below its cards", async () => {
  const { visit, user, at } = await start();

  await visit(at);
  await user.click(await screen.findByRole('switch', { name: 'Time sheets' }));
  await screen.findByText('No crew to show');
});

test('times that are being changed are still there after a search for another job', async () => {
  const { visit, user, addCard, act, at } = await start();
  addCard('approved');
  await visit(at);
  await act('Change Times');
  await user.type(await screen.findByRole('textbox', { name: /^Comment/ }), 'Lunch');

  const search = screen.getByRole('searchbox', { name: 'Job name or number' });
  await user.type(search, 'Elm{Enter}');
  await screen.findByText('No plans with accepted shifts');
  await user.clear(search);
  await user.keyboard('{Enter}');
  await screen.findByRole('list', { name: 'Plans' });
  expect(await screen.findByRole('textbox', { name: /^Comment/ })).toHaveValue('Lunch');
});

test('a shift says how many of its loads its tons are of', async () => {
  const { visit, db, shift, at } = await start();
  for (const status of ['accepted', 'submitted']) {
    const trip = db.add('trips', { 'tender-job-schedule-shift': shift });
    db.add('material-transactions', { status, trip, 'transaction-at': shift.get('start-at') });
  }

  await visit(at);
  await screen.findByText('1 accepted');
});

test('the tickets of a card under review follow a correction, as the tons of its row do', async () => {
  const { visit, user, db, shift, addCard, at, act } = await start();
  addCard('submitted');
  const trip = db.add('trips', { 'tender-job-schedule-shift': shift });
  const ticket = { status: 'accepted', trip, 'transaction-at': shift.get('start-at') };
  const weighed = db.add('material-unit-of-measure-quantities', {
    'material-transaction': db.add('material-transactions', ticket),
    'unit-of-measure': db.where('unit-of-measures', { name: 'Ton' })[0],
    quantity: 14,
  });

  await visit(at);
  await act('Review');
  await within(await screen.findByRole('table', { name: 'Tickets' })).findByText('14.00');

  weighed.set({ quantity: 17 });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await within(screen.getByRole('table', { name: 'Tickets' })).findByText('17.00');
});

test.each([
  ['cancelled', (shift: Row) => shift.set({ 'cancelled-at': shift.db.calendar.now })],
  ['returned by its trucker', (shift: Row) => shift.one('tender')?.set({ status: 'returned' })],
])('a shift that was %s since the last load leaves the page', async (_, change) => {
  const { visit, user, demo, shift, at } = await start();
  await visit(at);
  await screen.findByText('No card');

  change(shift);
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  await waitFor(() => expect(screen.queryByText('No card')).toBeNull());
  const asked = demo.requests.findLast(({ address }) => address.includes('filter[cancelled]=true'));
  expect(asked?.address.match(/filter\[.*?]/g)?.toSorted()).toEqual(['filter[cancelled]', 'filter[id]']);
});

test.each([
  ['abandoned', { status: 'abandoned' }],
  ['moved to another day', { 'start-on': '2030-01-02' }],
])('a plan that was %s since the last load leaves the page', async (_, change) => {
  const { visit, user, plan, at } = await start();
  await visit(at);
  await screen.findByText('No card');

  plan.set(change);
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  await waitFor(() => expect(screen.queryByText('No card')).toBeNull());
});

test('a decision that a colleague was faster to make shows with the refusal, and after a refresh', async () => {
  const { app, visit, user, addCard, act, at } = await start();
  const card = addCard('submitted');
  await visit(at);
  await act('Review');
  await screen.findByRole('button', { name: 'Approve' });

  card.set({ status: 'approved' });
  await user.click(screen.getByRole('button', { name: 'Reject' }));
  await screen.findByText(/cannot change from approved to rejected/);
  await within(screen.getByRole('list', { name: 'Plans' })).findByText(/1 of 1 approved/);
  await screen.findByRole('button', { name: 'Unapprove' });
  expect(app.use(UnsavedWork).isEmpty).toBe(true);

  card.set({ status: 'submitted' });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await screen.findByRole('button', { name: 'Approve' });
});

test('a plan that comes first after a refresh leaves what is being entered in another', async () => {
  const { visit, user, db, addCard, act, at } = await start();
  addCard('approved');
  await visit(at);
  await act('Change Times');
  await user.type(await screen.findByRole('textbox', { name: /^Comment/ }), 'Lunch');

  const { plan: later } = addWorkingShift(db, db.calendar.at(-DAYS_AGO, '09:00'));
  later.set({ status: 'approved', 'start-time': '23:00' });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  const plans = within(screen.getByRole('list', { name: 'Plans' }));
  await waitFor(() => expect(plans.getAllByRole('listitem')).toHaveLength(2));
  expect(screen.getByRole('textbox', { name: /^Comment/ })).toHaveProperty('value', 'Lunch');
});

test('a card under review stays listed with its half-written comment when it no longer matches the filter', async () => {
  const { visit, user, addCard, act, at } = await start();
  const card = addCard('submitted');
  await visit(`${at}&timeCardStatus=submitted`);
  await act('Review');
  const comment = await screen.findByRole('textbox', { name: /^Comment/ });
  await user.type(comment, 'Why 11 hours?');

  card.set({ status: 'approved' });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await within(screen.getByRole('list', { name: 'Plans' })).findByText(/1 of 1 approved/);
  expect(comment).toBeInTheDocument();

  await user.clear(comment);
  await user.click(screen.getByRole('button', { name: 'Dale Kowalczyk' }));
  expect(await screen.findByText('No shift matches the filters')).toBeDefined();
});

test('a shift is pre-approved in its row, which the status filter then knows', async () => {
  const { visit, user, act, at } = await start();
  await visit(at);

  await user.click(await screen.findByRole('button', { name: 'Allocate Cost Codes' }));
  await screen.findByText('No time cards exist to add cost codes');

  await act('Pre-approve');
  await user.click(await screen.findByRole('button', { name: 'Pre-approve' }));
  await within(screen.getByRole('table', { name: 'Time cards' })).findByText(/^Pre.approved$/i);

  await user.click(screen.getByRole('button', { name: /Filter Time Cards/ }));
  await pickOption(user, 'Status', 'No status');
  expect(await screen.findByText('No shift matches the filters')).toBeDefined();
});

test('an approved card has its times changed, is allocated with its day, and is audited', async () => {
  const { app, visit, user, db, plan, addCard, act, at } = await start();
  const card = addCard('approved');
  const code = db.all('cost-codes')[0] as Row;
  db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
  await visit(at);

  await act('Change Times');
  await user.type(await screen.findByRole('textbox', { name: 'Down minutes' }), '30');
  await user.type(screen.getByRole('textbox', { name: /^Comment/ }), 'Lunch');
  await user.click(screen.getByRole('button', { name: 'Change Times' }));
  await screen.findByText('7.50');

  await user.click(screen.getByRole('button', { name: 'Allocate Cost Codes' }));
  await screen.findByRole('combobox', { name: 'Add a cost code' });
  await pickOption(user, 'Add a cost code', new RegExp(code.text('code')));
  expect(app.use(UnsavedWork).isEmpty).toBe(false);
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await user.click(await screen.findByRole('button', { name: 'Audit' }));

  await waitFor(() => expect(card.one('time-card-approval-audit')).toBeDefined());
  expect(card.one('time-card-cost-code-allocation')?.get('details')).toEqual([
    { cost_code_id: Number(code.id), percentage: 1 },
  ]);
});

test('a card that came after the others were allocated gets the split that the dialog shows', async () => {
  const { visit, user, db, plan, shift, addCard, at } = await start();
  const details = [
    { cost_code_id: 1, percentage: 0.6 },
    { cost_code_id: 2, percentage: 0.4 },
  ];
  db.add('time-card-cost-code-allocations', { 'time-card': addCard('approved'), details });
  const late = addCard('approved');
  late.set({
    'tender-job-schedule-shift': db.add('tender-job-schedule-shifts', {
      tender: shift.one('tender'),
      'job-schedule-shift': db.add('job-schedule-shifts', {
        job: plan.one('zombie-job'),
        'start-at': late.get('start-at'),
      }),
    }),
  });
  await visit(at);

  await user.click(await screen.findByRole('button', { name: 'Allocate Cost Codes' }));
  await screen.findByText('2 time cards');
  await user.click(await screen.findByRole('button', { name: 'Save' }));
  await waitFor(() => expect(late.one('time-card-cost-code-allocation')?.get('details')).toEqual(details));
});

test('cost codes that a colleague has allocated meanwhile are replaced only knowingly, and never doubled', async () => {
  const { visit, user, db, plan, addCard, at } = await start();
  const card = addCard('approved');
  const code = db.all('cost-codes')[0] as Row;
  db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
  await visit(at);

  await user.click(await screen.findByRole('button', { name: 'Allocate Cost Codes' }));
  await screen.findByRole('combobox', { name: 'Add a cost code' });
  await pickOption(user, 'Add a cost code', new RegExp(code.text('code')));
  const theirs = db.add('time-card-cost-code-allocations', {
    'time-card': card,
    details: [{ cost_code_id: 901, percentage: 1 }],
  });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText(/Somebody else has changed this/);
  expect(theirs.get('details')).toEqual([{ cost_code_id: 901, percentage: 1 }]);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(theirs.get('details')).toEqual([{ cost_code_id: Number(code.id), percentage: 1 }]),
  );
  expect(db.where('time-card-cost-code-allocations', { 'time-card': card })).toEqual([theirs]);
});

test('a one-click card that cannot be made says why', async () => {
  const { visit, user, demo, networkIdle, at } = await start();
  await visit(at);

  await user.click(await screen.findByRole('checkbox', { name: 'Select all shifts without a card' }));
  await user.click(screen.getByRole('button', { name: 'Requisition 1 Time Card' }));
  await screen.findByText('Working');
  await networkIdle();
  demo.finishWork();

  expect(await screen.findAllByText('The driver has not checked in')).not.toEqual([]);
});

test('a card that cannot be made says why, although its row was folded meanwhile', async () => {
  const { visit, user, demo, shift, networkIdle, act, at } = await start();
  const name = shift.one('seller-operations-contact')?.text('name');
  await visit(at);

  await act('Review');
  await user.click(await screen.findByRole('button', { name: 'Requisition Time Card' }));
  await screen.findAllByText('Working');
  await networkIdle();
  await user.click(screen.getByRole('button', { name, expanded: true }));
  expect(screen.queryByRole('button', { name: 'Requisition Time Card' })).toBeNull();
  demo.finishWork();

  expect(await screen.findAllByText('The driver has not checked in')).not.toEqual([]);
});

test('the travel before the work leads the travel after it', () => {
  const [after, before] = ['Tp / travel after hr', 'Tp / travel before hr'];

  expect(sortQuantityLabels([after, 'Tp / ton', before, 'Tp / unloaded', after])).toEqual([
    'Tp / ton',
    before,
    after,
    'Tp / unloaded',
  ]);
});
