import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { leaveLineup } from '@demo/domains/lineups/lineups';
import { addHours } from '@lib/dates/instant';
import { lineupWindow } from '@records/lineups/lineup-window';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { afterEach, assert, expect, test, vi } from 'vitest';

const WINDOW = '/browse/branches/1/lineups/show';
const ADDING = expect.objectContaining({
  method: 'POST',
  address: expect.stringContaining('/v1/lineup-job-production-plans'),
});

afterEach(() => vi.useRealTimers());

const isWaiting = (shift: Row) => shift.flag('is-ready-to-dispatch') && !shift.one('lineup-dispatch-shift');
const figure = (label: string) =>
  Number(screen.getByText(label, { selector: 'dt' }).nextElementSibling?.textContent);

test('the lineup of a customer further east, which begins an hour earlier, is worked with the others of its day', async () => {
  const { app, demo, user } = await startApp({
    at: WINDOW,
    prepare({ db }) {
      const [own] = db
        .where('lineups', { customer: 1 })
        .filter((lineup) => lineup.text('start-at-min').startsWith(db.calendar.day(1)));
      own?.many('lineup-job-production-plans').at(-1)?.remove();
      for (const lineup of db.all('lineups'))
        if (lineup.one('customer') !== db.get('customers', 1)) lineup.remove();
        else
          for (const key of ['start-at-min', 'start-at-max'])
            lineup.set({ [key]: addHours(new Date(lineup.text(key)), -1).toISOString() });
    },
  });
  const [plan] = demo.db
    .where('lineups', { customer: 1 })
    .filter((lineup) => lineup.text('start-at-min').startsWith(demo.db.calendar.day(1)))
    .flatMap((lineup) => lineup.many('lineup-job-production-plans.job-production-plan'));

  expect((await screen.findAllByText(new RegExp(plan?.text('job-name') ?? '?'))).length).toBeGreaterThan(0);
  expect(screen.getByRole('radio', { name: 'Day' })).toBeChecked();

  // The customer's other plans join this lineup. They do not get a second one.
  const ownCount = () => demo.db.where('lineups', { customer: 1 }).length;
  const before = ownCount();
  await user.click(await screen.findByRole('button', { name: 'Select All' }));
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));
  await waitFor(() => expect(flashTexts(app).join()).toContain('added to lineup'));
  expect(ownCount()).toBe(before);
});

test('plans also join the lineup of a customer further east that a colleague has only just made', async () => {
  const { app, demo, user } = await startApp({
    at: WINDOW,
    prepare({ db }) {
      db.where('job-production-plans', { customer: 1 }).forEach(leaveLineup);
      for (const lineup of db.where('lineups', { customer: 1 })) lineup.remove();
    },
  });
  await screen.findByRole('list', { name: 'Candidates' });
  const { startAtMin, startAtMax } = lineupWindow(demo.db.calendar.day(1), 'day', demo.db.calendar.zone);
  const theirs = demo.db.add('lineups', {
    customer: 1,
    'start-at-min': addHours(startAtMin, -1).toISOString(),
    'start-at-max': addHours(startAtMax, -1).toISOString(),
  });

  await user.click(screen.getByRole('button', { name: 'Select All' }));
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));
  await waitFor(() => expect(flashTexts(app).join()).toContain('added to lineup'));

  expect(demo.db.where('lineups', { customer: 1 })).toEqual([theirs]);
  expect(theirs.many('lineup-job-production-plans')).not.toEqual([]);
});

test('the trucks of a plan whose response is lost follow it to the lineup', async () => {
  const { demo, user } = await startApp({ at: WINDOW });
  const { db } = demo;
  const box = await screen.findByRole('checkbox', { name: /Dock Apron Repairs/ });
  const [plan] = db.where('job-production-plans', { 'job-name': 'Dock Apron Repairs' });
  const linedUp = db.add('lineup-job-schedule-shifts', {
    lineup: db.add('lineups', { customer: 1 }),
    'job-schedule-shift': db.add('job-schedule-shifts', {
      job: plan?.one('zombie-job'),
      'start-at': plan?.text('start-at'),
    }),
  });

  demo.faults.add({ method: 'POST', path: '/v1/lineup-job-production-plans', drop: 'response', times: 1 });
  await user.click(box);
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));
  await waitFor(() => expect(plan?.one('lineup-job-production-plan')).toBeDefined());
  await waitFor(() => expect(linedUp.one('lineup')).toBe(plan?.one('lineup-job-production-plan.lineup')));
});

test('an address that names only when the lineups begin shows them', async () => {
  const { demo, visit } = await startApp({ at: '/browse/branches/1/lineups' });
  const start = demo.db.where('lineups', { customer: 1 })[0]?.text('start-at-min');

  await visit(`${WINDOW}?startAtMin=${start}&startAtMax=${start}`);
  await screen.findByText('Shifts', { selector: 'dt' });
  expect(figure('Shifts')).toBeGreaterThan(0);
});

test('a plan without a start time waits for the lineup of its day, not of a night, and its crew for the notice', async () => {
  const { demo, user, visit } = await startApp({
    at: WINDOW,
    prepare({ db }) {
      const [plan] = db.where('job-production-plans', { 'job-name': 'Dock Apron Repairs' });
      plan?.set({ 'start-time': null });
      db.add('labor-requirements', { 'job-production-plan': plan });
    },
  });
  const box = await screen.findByRole('checkbox', { name: /Dock Apron Repairs/ });
  expect(box.closest('li')).toHaveTextContent('No time set');

  await user.click(await screen.findByRole('button', { name: 'Show the crews' }));
  await screen.findByRole('switch', { name: /Dock Apron Repairs/ });

  const { startAtMin, startAtMax } = lineupWindow(demo.db.calendar.day(1), 'night', demo.db.calendar.zone);
  await visit(`${WINDOW}?startAtMin=${startAtMin.toISOString()}&startAtMax=${startAtMax.toISOString()}`);
  await screen.findByRole('checkbox', { name: /Evening Patching/ });
  expect(screen.queryByRole('checkbox', { name: /Dock Apron Repairs/ })).toBeNull();
});

test('selecting all leaves hidden plans out, and a refusal is neither counted nor cleared by the next plan', async () => {
  const { user, demo, app } = await startApp({ at: `${WINDOW}?startAtMin=soon&startAtMax=7` });
  const candidates = within(await screen.findByRole('list', { name: 'Candidates' })).getAllByRole('checkbox');
  const path = '/v1/lineup-job-production-plans';
  const before = demo.db.all('lineups').length;
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'The schedule is locked', times: 1 });

  await user.click(screen.getByRole('button', { name: 'Select All' }));
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));

  await waitFor(() =>
    expect(flashTexts(app).join()).toContain(`${candidates.length - 1} plans added to lineup`),
  );
  expect(screen.getByText(/The schedule is locked/)).toBeTruthy();
  await screen.findByRole('link', { name: /Dock Apron Repairs/ });

  const entryOf = (name: string) =>
    demo.db.where('job-production-plans', { 'job-name': name })[0]?.one('lineup-job-production-plan');
  expect(entryOf('Gatehouse Lane')).toBeUndefined();
  expect(entryOf('Dock Apron Repairs')?.one('lineup.customer')?.id).toBe(demo.db.get('customers', 2).id);
  expect(demo.db.all('lineups')).toHaveLength(before + 1);

  await user.click(screen.getByRole('switch', { name: 'Show plans that can be taken off' }));
  await user.click(await screen.findByRole('button', { name: /Take .*Dock Apron Repairs/ }));
  await waitFor(() => expect(screen.queryByRole('link', { name: /Dock Apron Repairs/ })).toBeNull());
  expect(entryOf('Dock Apron Repairs')).toBeUndefined();
});

test('a cancelled or refused dispatch keeps its comment, and a double click dispatches once', async () => {
  const { user, demo, app } = await startApp({ at: WINDOW });
  const count = demo.db.all('lineup-job-schedule-shifts').filter(isWaiting).length;
  const dispatches = () => demo.db.where('lineup-dispatches', { comment: 'Gate <b>4</b>' });
  const button = await screen.findByRole('button', { name: `Dispatch ${count} shifts` });
  await screen.findByText('Shifts', { selector: 'dt' });
  const dispatched = figure('Dispatched');

  await user.type(screen.getByRole('textbox', { name: 'Comment' }), 'Gate <b>4</b>');
  await user.click(button);
  await user.click(screen.getByRole('button', { name: 'Cancel Dispatch' }));
  expect(button.textContent).toBe(`Dispatch ${count} shifts`);

  demo.faults.add({
    method: 'POST',
    path: '/v1/lineup-dispatches',
    status: 422,
    detail: 'Too late',
    times: 1,
  });
  await user.click(button);
  await waitFor(() => expect(flashTexts(app).join()).toContain('Too late'));
  await waitFor(() => expect(button.hasAttribute('data-pending')).toBe(false));
  expect(screen.getByDisplayValue('Gate <b>4</b>')).toBeTruthy();

  await user.dblClick(button);
  await screen.findByRole('button', { name: 'No shifts ready' });
  demo.finishWork();

  expect(dispatches().map((dispatch) => dispatch.many('lineup-dispatch-shifts').length)).toEqual([count]);
  expect(screen.queryByDisplayValue('Gate <b>4</b>')).toBeNull();
  await waitFor(() => expect(screen.queryByText('Fulfilling')).toBeNull());
  expect(figure('Dispatched')).toBe(dispatched + count);
});

test('adding plans goes on when the user turns to another day', async () => {
  const { user, demo } = await startApp({ at: WINDOW });
  const candidates = within(await screen.findByRole('list', { name: 'Candidates' })).getAllByRole('checkbox');
  const { calendar } = demo.db;
  const entries = () => demo.db.all('lineup-job-production-plans');
  const before = entries().length;
  const release = demo.faults.hold({ method: 'POST', path: '/v1/lineup-job-production-plans', times: 1 });

  await user.click(screen.getByRole('button', { name: 'Select All' }));
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));
  await waitFor(() => expect(demo.requests).toContainEqual(ADDING));
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  release();

  await waitFor(() => expect(entries()).toHaveLength(before + candidates.length));
  expect(entries().map((entry) => calendar.dayOf(entry.one('lineup')?.text('start-at-min') ?? ''))).toEqual(
    entries().map((entry) => entry.one('job-production-plan')?.text('start-on')),
  );
});

test('a plan that is picked while others are being added stays picked', async () => {
  const { user, demo } = await startApp({ at: WINDOW });
  const boxes = () => within(screen.getByRole('list', { name: 'Candidates' })).getAllByRole('checkbox');
  await screen.findByRole('list', { name: 'Candidates' });
  const { length } = boxes();
  const release = demo.faults.hold({ method: 'POST', path: '/v1/lineup-job-production-plans', times: 1 });

  await user.click(boxes()[0] ?? document.body);
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));
  await waitFor(() => expect(demo.requests).toContainEqual(ADDING));
  await user.click(boxes().at(-1) ?? document.body);
  release();

  await waitFor(() => expect(boxes()).toHaveLength(length - 1));
  expect(boxes().at(-1)).toBeChecked();
});

test('while its first plans are being added, a lineup does not say that none match', async () => {
  const { user, demo, app } = await startApp({
    at: '/browse/branches/1/customers/1/lineups/3',
    prepare: ({ db }) => db.all('job-production-plans').forEach(leaveLineup),
  });
  await screen.findByText('No plans lined up yet');
  const release = demo.faults.hold({ method: 'POST', path: '/v1/lineup-job-production-plans' });

  await user.click(await screen.findByRole('button', { name: 'Select All' }));
  await user.click(screen.getByRole('button', { name: 'Add to Lineup' }));
  await waitFor(() => expect(demo.requests).toContainEqual(ADDING));
  const releasePlans = demo.faults.hold({ method: 'GET', path: '/v1/job-production-plans' });
  release();
  await waitFor(() => expect(flashTexts(app).join()).toMatch(/added to lineup/));
  expect(screen.queryByText(/No plans/)).toBeNull();

  releasePlans();
  await screen.findByRole('list', { name: 'Plans' });
});

test('a shift that a colleague has deleted is gone after a refresh, and no longer counted as ready', async () => {
  const { user, demo } = await startApp({ at: WINDOW });
  const [gone, ...others] = demo.db.all('lineup-job-schedule-shifts').filter(isWaiting);
  await screen.findByRole('button', { name: `Dispatch ${others.length + 1} shifts` });
  await screen.findByText('Shifts', { selector: 'dt' });
  const shifts = figure('Shifts');

  gone?.one('job-schedule-shift')?.remove();
  gone?.remove();
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  await screen.findByRole('button', { name: new RegExp(`^Dispatch ${others.length} shifts?$`) });
  expect(figure('Shifts')).toBe(shifts - 1);
});

test('the ready shifts of a plan that is taken off its lineup do not go out with that', async () => {
  const planOf = (shift?: Row) => shift?.one('job-schedule-shift.job.job-production-plan');
  let release = () => {};
  const { user, demo } = await startApp({
    at: WINDOW,
    prepare({ db, faults }) {
      // A large lineup takes long to load its shifts.
      release = faults.hold({ path: '/v1/job-schedule-shifts' });
      const plan = planOf(db.all('lineup-job-schedule-shifts').find(isWaiting));
      const dispatched = plan?.many('job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift');
      for (const row of dispatched ?? []) row.remove();
    },
  });
  const ready = demo.db.all('lineup-job-schedule-shifts').filter(isWaiting);
  const name = planOf(ready[0])?.text('job-name') ?? '';

  await user.click(await screen.findByRole('switch', { name: 'Show plans that can be taken off' }));
  await user.click(await screen.findByRole('button', { name: new RegExp(`^Take ${name}.* off its lineup`) }));
  release();
  await waitFor(() =>
    expect(ready.filter((shift) => planOf(shift) === planOf(ready[0])).some(isWaiting)).toBe(false),
  );
  // The notice says how to undo this, because the plan may have been taken off by mistake.
  await screen.findByText(new RegExp(`shifts? of ${name}.* will not go out with the next dispatch`));
});

test('they do not go out either if the user leaves the page at once', async () => {
  const { user, demo, visit } = await startApp({ at: WINDOW });
  const [ready] = demo.db.all('lineup-job-schedule-shifts').filter(isWaiting) as [Row];
  const plan = ready.one('job-schedule-shift.job.job-production-plan');
  const dispatched = plan?.many('job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift');
  for (const row of dispatched ?? []) row.remove();
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  await user.click(await screen.findByRole('switch', { name: 'Show plans that can be taken off' }));
  const release = demo.faults.hold({ method: 'DELETE' });
  const takeOff = { name: new RegExp(`^Take ${plan?.text('job-name')}.* off its lineup`) };
  await user.click(await screen.findByRole('button', takeOff));
  await visit('/about');
  release();
  await waitFor(() => expect(isWaiting(ready)).toBe(false));
});

test.each(['leaves the page', 'turns to another day'])(
  'two plans are taken off, and their shifts are held back, although the user %s at once',
  async (way) => {
    const { user, demo, visit } = await startApp({ at: WINDOW });
    const placed = () => demo.db.all('lineup-job-production-plans');
    for (const row of demo.db.all('lineup-dispatch-shifts')) row.remove();
    await user.click(screen.getByRole('button', { name: 'Refresh' }));
    await user.click(await screen.findByRole('switch', { name: 'Show plans that can be taken off' }));
    const buttons = (await screen.findAllByRole('button', { name: /^Take .* off its lineup/ })).slice(0, 2);
    expect(buttons).toHaveLength(2);
    const before = placed();

    const release = demo.faults.hold({ method: 'DELETE' });
    for (const takeOff of buttons) await user.click(takeOff);
    if (way === 'leaves the page') await visit('/about');
    else await user.click(screen.getByRole('button', { name: 'Next day' }));
    release();
    await waitFor(() => expect(placed()).toHaveLength(before.length - 2));

    const kept = new Set(placed().map((entry) => entry.one('job-production-plan')));
    const left = () =>
      demo.db
        .all('lineup-job-schedule-shifts')
        .filter(isWaiting)
        .filter((shift) => !kept.has(shift.one('job-schedule-shift.job.job-production-plan')));
    await waitFor(() => expect(left()).toEqual([]));
  },
);

test('shifts that have left the lineup with their plans are no longer ready to dispatch', async () => {
  const { user, demo } = await startApp({ at: WINDOW });
  const waiting = demo.db.all('lineup-job-schedule-shifts').filter(isWaiting);
  await screen.findByRole('button', { name: `Dispatch ${waiting.length} shifts` });

  for (const plan of waiting.flatMap((shift) => shift.many('job-schedule-shift.job.job-production-plan')))
    leaveLineup(plan);
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  await screen.findByRole('button', { name: 'No shifts ready' });
});

test('whoever deletes a lineup reads first how many shifts lose the trucker that was chosen for them', async () => {
  const { demo, visit } = await startApp();
  const { db } = demo;
  const [waiting, dispatched] = db.where('lineup-job-schedule-shifts', { trucker: db.get('truckers', 1) });
  const lineup = db.add('lineups', {
    customer: 1,
    'start-at-min': db.calendar.at(5),
    'start-at-max': db.calendar.at(6),
  });
  for (const shift of [waiting, dispatched]) shift?.set({ lineup });
  waiting?.one('lineup-dispatch-shift')?.remove();
  db.add('lineup-dispatch-shifts', { 'lineup-job-schedule-shift': dispatched });

  await visit(`/browse/branches/1/customers/1/lineups/${lineup.id}/delete`);
  await screen.findByText('1 shift will have no trucker any more.');
});

test('the first plans show before all shifts have come, but no dispatch is offered, nor denied', async () => {
  const { demo, visit } = await startApp({ at: '/browse' });
  const release = demo.faults.hold({ path: '/v1/lineup-job-schedule-shifts' });
  await visit(WINDOW);

  await screen.findByRole('list', { name: 'Plans' });
  expect(screen.getByRole('button', { name: 'Dispatch' })).toBeDisabled();
  release();
  await screen.findByRole('button', { name: /^Dispatch \d+ shifts/ });
});

test('the page follows what colleagues do with its shifts', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { demo } = await startApp({ at: WINDOW });
  const [held, ...others] = demo.db.all('lineup-job-schedule-shifts').filter(isWaiting);
  await screen.findByRole('button', { name: `Dispatch ${others.length + 1} shifts` });
  await screen.findByText('Shifts', { selector: 'dt' });

  held?.set({ 'is-ready-to-dispatch': false });
  await vi.advanceTimersByTimeAsync(60_000);

  await screen.findByRole('button', { name: new RegExp(`^Dispatch ${others.length} shifts?$`) });
});

test('the chart of the trucks that a plan lacks follows a planner who changes what the plan hauls', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { demo, networkIdle } = await startApp({ at: WINDOW });
  const asked = () =>
    demo.requests.filter(({ address }) => address.includes('supply-demand-balance-calculators')).length;
  await screen.findAllByText(/trucks? (over|short)$/);
  await networkIdle();
  const before = asked();
  await vi.advanceTimersByTimeAsync(60_000);
  await networkIdle();
  expect(asked()).toBe(before);

  for (const segment of demo.db.all('job-production-plan-segments'))
    segment.set({ 'quantity-per-hour': segment.number('quantity-per-hour') * 2 });
  await vi.advanceTimersByTimeAsync(60_000);
  await networkIdle();
  expect(asked()).toBeGreaterThan(before);
});

test('the charts leave no calculations in the memory, however often the user scrolls past them', async () => {
  const { app, demo, networkIdle } = await startApp({ at: WINDOW });
  await screen.findAllByText(/trucks? (over|short)$/);
  await networkIdle();

  expect(demo.requests.some(({ address }) => address.includes('balance-calculators'))).toBe(true);
  expect(app.use(Store).peekAll('job-production-plan-supply-demand-balance-calculator')).toHaveLength(0);
});

test('shifts that their trucker has returned count as without one', async () => {
  const { user, demo } = await startApp({ at: WINDOW });
  await screen.findByText('Shifts', { selector: 'dt' });
  const [open, accepted] = [figure('Without a trucker'), figure('Accepted')];

  for (const tender of demo.db.where('broker-tenders', { status: 'accepted' }))
    tender.set({ status: 'returned' });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  await waitFor(() => expect(figure('Accepted')).toBe(0));
  expect(accepted).toBeGreaterThan(0);
  expect(figure('Without a trucker')).toBe(open + accepted);
});

test.each([
  ['Add Shifts', 'dialog', 'Cancel'],
  ['Set Expectations', 'card', /^Shifts of/],
])('%s stays open when the rest of its plan is accepted meanwhile', async (action, place, leave) => {
  const { user, demo, networkIdle } = await startApp({ at: WINDOW });
  const isAccepted = (shift: Row) => !!shift.one('accepted-broker-tender-job-schedule-shift');
  const plan = demo.db
    .all('lineup-job-production-plans')
    .flatMap((entry) => entry.many('job-production-plan'))
    .find(
      (each) =>
        each.text('start-on') === demo.db.calendar.day(1) &&
        each.many('job-schedule-shifts').some(isAccepted),
    ) as Row;
  const link = () => screen.queryByText(plan.text('job-name'), { exact: false, selector: 'li a span' });
  await screen.findByRole('list', { name: 'Plans' });
  await networkIdle();

  for (const shift of plan.many('job-schedule-shifts'))
    if (!isAccepted(shift)) shift.set({ 'cancelled-at': demo.db.calendar.now });
  const release = demo.faults.hold({ method: 'GET', path: '/v1/job-schedule-shifts', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));

  const card = link()?.closest('li') as HTMLElement;
  await user.click(within(card).getByRole('button', { name: 'More actions for the shifts' }));
  await user.click(await screen.findByRole('menuitem', { name: action }));
  const opened = place === 'dialog' ? await screen.findByRole('dialog') : card;
  release();
  await networkIdle();
  expect(opened.isConnected).toBe(true);

  await user.click(within(opened).getByRole('button', { name: leave }));
  await waitFor(() => expect(link()).toBeNull());
});

test('no plans are said to match only once those of the new filters have loaded', async () => {
  const { demo, visit } = await startApp({ at: `${WINDOW}?trailer=999` });
  await screen.findByText('No plans match');

  const release = demo.faults.hold({ method: 'GET', path: '/v1/job-production-plans' });
  await visit(WINDOW);
  expect(screen.queryByText('No plans match')).toBeNull();

  release();
  await screen.findByRole('list', { name: 'Plans' });
});

test('whoever dispatches sees that a plan still sends its trucks to a plant that has closed', async () => {
  await startApp({
    as: 'planner',
    at: WINDOW,
    prepare: ({ db }) =>
      db.all('material-sites').forEach((site) => site.set({ 'operating-status': 'inactive' })),
  });

  expect(await screen.findAllByText('Site no longer active')).not.toEqual([]);
});

test('dispatch instructions that are being typed outlast filters that leave their plan out', async () => {
  const { user } = await startApp({ at: WINDOW });
  const list = await screen.findByRole('list', { name: 'Plans' });
  const [edit] = await within(list).findAllByRole('button', { name: /^Edit Dispatch instructions/ });
  await user.click(edit as HTMLElement);
  const input = within(list).getByRole('textbox', { name: 'Dispatch instructions' });
  await user.type(input, 'Use gate 2');

  const search = screen.getByRole('searchbox', { name: 'Job name or number' });
  await user.type(search, 'No such job');
  await screen.findByText('No plans match');
  expect(input).not.toBeVisible();

  await user.clear(search);
  await waitFor(() => expect(input).toBeVisible());
  expect(input).toHaveDisplayValue(/Use gate 2/);
});

test('the plans of the last day never stand in for those of a day that does not load', async () => {
  const { user, demo } = await startApp({ at: WINDOW });
  await screen.findByRole('list', { name: 'Plans' });

  demo.faults.add({ method: 'GET', path: '/v1/lineups', status: 422, detail: 'Not now', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Next day' }));

  await screen.findByText('Not now');
  expect(screen.queryByRole('list', { name: 'Plans' })).toBeNull();
});

test('a customer is told of a duplicate, and the new lineup asks for nothing by a blank list of ids', async () => {
  const { user, demo, visit, app } = await startApp({
    at: '/browse/branches/1/customers/1',
    prepare: ({ db }) =>
      db.all('job-production-plans').map((plan) => plan.set({ 'is-notifying-crew': false })),
  });
  const upcoming = await screen.findByRole('list', { name: 'Upcoming lineups' });
  const { calendar } = demo.db;
  const isSoon = (lineup: Row) =>
    [calendar.today, calendar.day(1)].includes(calendar.dayOf(lineup.text('start-at-min')));
  expect(within(upcoming).getAllByRole('link')).toHaveLength(
    demo.db.where('lineups', { customer: demo.db.get('customers', 1) }).filter(isSoon).length,
  );

  await visit(`/browse/branches/1/customers/1/lineups/new?date=${calendar.day(1)}&hour=8`);
  await screen.findByText('Day Crews');
  await user.type(screen.getByRole('textbox', { name: 'Name' }), 'Second Crew');
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await screen.findByText('No plans lined up yet');
  expect(demo.requests.filter((request) => /filter\[(id|job)\]=(&|$)/.test(request.address))).toEqual([]);

  await user.click(await screen.findByRole('button', { name: 'Notify All' }));
  await screen.findByText(/^(\d+) of \1 crews? notified/);

  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Send Summary' }));
  await user.click(await screen.findByRole('button', { name: 'Send' }));
  await waitFor(() => expect(flashTexts(app).join()).toContain('The lineup summary was queued to be sent.'));
  expect(demo.db.all('lineup-summary-requests')[0]?.one('level')).toBe(demo.db.get('customers', 1));
});

test('whoever notifies the crews of a lineup reads which jobs are on hold', async () => {
  const { user } = await startApp({
    at: WINDOW,
    prepare: ({ db }) =>
      db
        .where('job-production-plans', { 'job-name': 'Ridge Road Widening' })
        .forEach((plan) => plan.set({ 'is-on-hold': true })),
  });

  await screen.findByText(/^\d of \d crews notified · 1 on hold$/);
  await user.click(screen.getByRole('button', { name: 'Show the crews' }));
  within(screen.getByRole('list', { name: 'Crews' })).getByText('On hold');
});

test('whoever clears the truckers of a lineup reads which plans lose theirs, also those that a filter hides', async () => {
  const { user, demo } = await startApp({ at: `${WINDOW}?job=nothing-like-it` });
  const { db } = demo;
  const isTomorrow = (shift: Row) =>
    shift.one('job-schedule-shift')?.text('start-at').startsWith(db.calendar.day(1));
  const waiting = db.all('lineup-job-schedule-shifts').find((shift) => isWaiting(shift) && isTomorrow(shift));
  const name = waiting?.one('job-schedule-shift')?.one('job-production-plan')?.text('job-name');
  assert(name);

  await user.click(await screen.findByRole('button', { name: 'Clear All' }));
  expect((await screen.findByRole('alertdialog')).textContent).toContain(name);
});

test('a new lineup of the branch does not begin with the customer whose page was open before', async () => {
  const { visit } = await startApp({ at: '/browse/branches/1/customers/1/lineups' });
  await screen.findByRole('list', { name: 'Lineups' });

  await visit('/browse/branches/1/lineups/new');
  const customer = await screen.findByRole('combobox', { name: /^Customer/ });
  expect(customer.textContent).not.toContain('Tri-Cities Paving');
});

test('a trucker’s manager sees the other windows when one status is refused', async () => {
  const { app } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1',
    prepare: ({ faults }) =>
      faults.add({
        method: 'POST',
        path: '/v1/lineup-dispatch-statuses',
        status: 422,
        detail: 'Busy',
        times: 1,
      }),
  });

  const bars = await screen.findAllByRole('progressbar', { name: /Day|Night/ });
  expect(bars[0]?.textContent).not.toContain('%');
  expect(bars[1]?.textContent).toMatch(/[1-9]\d%/);
  expect(flashTexts(app).join()).toContain('Error fetching lineup dispatch status: Busy');
});

test('the tenders of the lineup’s plans show with their rates, and load when they are opened', async () => {
  const { user, demo } = await startApp({ as: 'operations', at: WINDOW });
  const heading = await screen.findByRole('button', { name: 'Tenders' });
  const asked = () => demo.requests.filter(({ address }) => address.includes('broker-tenders.rates'));
  expect(asked()).toEqual([]);

  await user.click(heading);
  const [rates] = await screen.findAllByRole('table', { name: 'Trucker rates' });

  expect(rates?.textContent).toMatch(/\$\d/);
  expect(asked()).not.toEqual([]);
});

test('a staged release brings up the plans that can take it, although all their shifts are accepted', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/lineups/1',
    prepare({ db }) {
      for (const release of db.all('material-purchase-order-releases'))
        if (release.one('trucker')) release.remove();
    },
  });
  const plan = /^Prairie Crossing Subdivision/;

  await user.click(await screen.findByRole('button', { name: 'Releases' }));
  const [order] = within(await screen.findByRole('list', { name: 'Free releases' })).getAllByRole('listitem');
  // The number tells two orders of the same material apart.
  expect(order).toHaveTextContent('PO-7310');
  expect(screen.queryByRole('link', { name: plan })).toBeNull();

  await user.click(within(order as HTMLElement).getByRole('button', { name: 'Stage 1' }));
  await screen.findByRole('link', { name: plan });
  const [tie] = await screen.findAllByRole('button', { name: 'Tie 1 release' });
  await user.click(tie as HTMLElement);
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Tie 1 release' })).toBeNull());
  expect(screen.getByRole('link', { name: plan })).toBeVisible();
});
