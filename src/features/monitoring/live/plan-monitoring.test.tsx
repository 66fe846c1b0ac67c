import type { Rows } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { hoursOf } from '@demo/domains/plans/plan-times';
import { LIVE_PLAN_NAME, livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, onTestFinished, test, vi } from 'vitest';

async function startMonitor(prepare: (db: Rows) => void = () => {}) {
  const started = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor',
    prepare: ({ db }) => prepare(db),
  });
  const plan = livePlanOf(started.demo.db);

  await started.visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${plan.id}`);
  await screen.findByText('Delivered');
  const click = async (text: string | RegExp) => fireEvent.click(await screen.findByText(text));

  return { ...started, plan, click };
}

/** Returns a function that lets minutes pass. Call it before the app starts, because it replaces the timers. */
function skipMinutes() {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  return (count: number) => act(() => vi.advanceTimersByTimeAsync(count * 61_000));
}

test.each([{ drop: true }, { status: 403 }])(
  'a poll asks only for changes, and goes on after %j',
  async (fault) => {
    const { demo, plan, click } = await startMonitor();
    const fullLoads = () =>
      demo.requests.filter(({ address }) =>
        /job-production-plans\?.*include=[^&]*material-transactions/.test(address),
      ).length;
    const poll = async () => {
      await click('Pause');
      await click('Follow');
    };

    plan.many('material-transactions').at(-1)?.set({ 'ticket-number': 'CHANGED' });
    demo.faults.add({ path: '/v1/material-transactions', ...fault, times: 1 });
    await poll();
    await screen.findByText('These figures may be out of date');
    expect(screen.getByText('Pause')).toBeVisible();

    await poll();
    await screen.findByText('CHANGED');
    await waitFor(() => expect(screen.queryByText('These figures may be out of date')).toBeNull());
    expect(fullLoads()).toBe(1);
  },
);

test('instructions that are being typed for a truck are still there after a look at another truck', async () => {
  const { user } = await startMonitor();
  const select = async (name: RegExp) => user.click(await screen.findByRole('button', { name }));
  await select(/^Yolanda Tolliver/);
  await select(/^Edit Dispatch Instructions/);
  await user.type(screen.getByRole('textbox', { name: 'Dispatch Instructions' }), 'Use gate 4');

  await select(/^Dale Kowalczyk/);
  await select(/^Edit Dispatch Instructions/);
  expect(screen.getByRole('textbox', { name: 'Dispatch Instructions' })).toHaveValue('');

  await select(/^Yolanda Tolliver/);
  expect(screen.getByRole('textbox', { name: 'Dispatch Instructions' })).toHaveValue('Use gate 4');
});

test('instructions that are being typed for a truck are still there after a look at another plan', async () => {
  const { user, demo, plan } = await startMonitor();
  const other = demo.db
    .where('job-production-plans', { status: 'approved', 'start-on': plan.text('start-on') })
    .find((each) => each !== plan);
  const instructions = () => screen.findByRole('textbox', { name: 'Dispatch Instructions' });
  await user.click(await screen.findByRole('button', { name: /^Yolanda Tolliver/ }));
  await user.click(await screen.findByRole('button', { name: /^Edit Dispatch Instructions/ }));
  await user.type(await instructions(), 'Use gate 4');

  await pickOption(user, 'Plan', other?.text('job-name') ?? '');
  await screen.findByRole('heading', { name: new RegExp(`^${other?.text('job-name') ?? ''}`) });
  expect(screen.queryByRole('textbox', { name: 'Dispatch Instructions' })).toBeNull();

  await pickOption(user, 'Plan', plan.text('job-name'));
  expect(await instructions()).toHaveValue('Use gate 4');
});

test('a monitor that is refused for good stops asking, and follows again once that is over', async () => {
  const passMinutes = skipMinutes();
  const { demo, plan, click } = await startMonitor();

  demo.faults.add({ path: '/v1/material-transactions', status: 403 });
  await passMinutes(3);
  await screen.findByText('Follow');
  const asked = () => demo.requests.filter(({ address }) => address.includes('material-transactions')).length;
  const askedBefore = asked();
  await passMinutes(3);
  expect(asked()).toBe(askedBefore);

  demo.faults.clear();
  await click('Refresh');
  await screen.findByText('Pause');
  await waitFor(() => expect(screen.queryByText('These figures may be out of date')).toBeNull());
  plan.many('material-transactions').at(-1)?.set({ 'ticket-number': 'CHANGED' });
  await passMinutes(1);
  await screen.findByText('CHANGED');
});

test('a monitor that nobody touches follows again some minutes after it was refused, but not after "Pause"', async () => {
  const passMinutes = skipMinutes();
  const { demo, plan, click } = await startMonitor();
  // The plan is complete, so the monitor follows it only after a click on "Follow".
  plan.set({ status: 'complete' });
  for (const button of ['Pause', 'Refresh', 'Follow']) await click(button);

  demo.faults.add({ path: '/v1/material-transactions', status: 403 });
  await passMinutes(3);
  await screen.findByText('Follow');
  demo.faults.clear();
  await passMinutes(9);
  await screen.findByText('Pause');

  await click('Pause');
  await passMinutes(11);
  expect(screen.getByText('Follow')).toBeVisible();
});

test('a plan that was monitored before shows at once', async () => {
  const { demo, plan, visit } = await startMonitor();
  await visit('/about');

  const release = demo.faults.hold({
    method: 'GET',
    path: /job-production-plans\?.*include=[^&]*material-tr/,
  });
  await visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${plan.id}`);
  await screen.findByText('Delivered');
  release();
});

test('a monitor that is opened before the work begins follows it', async () => {
  const passMinutes = skipMinutes();
  const { plan } = await startMonitor((db) => livePlanOf(db).set({ 'start-time': '23:00' }));
  expect(plan.flag('is-live')).toBe(false);
  await screen.findByText('Pause');

  plan.many('material-transactions').at(-1)?.set({ 'ticket-number': 'CHANGED' });
  await passMinutes(1);
  await screen.findByText('CHANGED');
});

test('a ticket that was deleted or moved to another plan no longer counts after a refresh', async () => {
  const { plan, click } = await startMonitor();
  const tickets = plan.many('material-transactions');
  tickets.at(-1)?.set({ 'ticket-number': 'DELETED' });
  tickets.at(-2)?.set({ 'ticket-number': 'MOVED' });
  await click('Refresh');
  await screen.findByText('DELETED');
  await screen.findByText('MOVED');

  tickets.at(-1)?.remove();
  tickets.at(-2)?.set({ 'job-production-plan': 1, 'tender-job-schedule-shift': null });
  await click('Refresh');
  await waitFor(() =>
    expect([screen.queryByText('DELETED'), screen.queryByText('MOVED')]).toEqual([null, null]),
  );
});

test('the chosen matches are confirmed although the user leaves the monitor at once', async () => {
  const { demo, user, plan, click, visit } = await startMonitor();
  const ticket = plan.many('material-transactions').at(-1);
  ticket?.set({ 'ticket-number': 'CHOSEN', 'explicit-confirmation-of-match-accuracy': null });
  await click('Refresh');
  await user.click(await screen.findByRole('checkbox', { name: 'Select CHOSEN' }));

  const respond = demo.faults.hold({ method: 'GET', path: '/v1/material-transactions' });
  await click('Confirm 1 Selected');
  await visit('/about');
  respond();
  await waitFor(() => expect(ticket?.flag('explicit-confirmation-of-match-accuracy')).toBe(true));
});

test('a refused incident keeps its range, and a detected one is saved with its impact', async () => {
  const { demo, plan, click } = await startMonitor();
  const recorded = (description: string) =>
    plan.many('incidents').find((row) => row.text('description') === description);

  await click('Mark a Range');
  demo.faults.add({
    method: 'POST',
    path: '/v1/production-incidents',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await click('Record Production Incident');
  await screen.findByText('Not now');
  expect(screen.queryByText(/was added to the plan/)).toBeNull();

  const release = demo.faults.hold({ method: 'POST', path: '/v1/production-incidents', times: 1 });
  await click('Record Production Incident');
  await click('Mark a Range');
  release();
  await screen.findByText('Created via plan monitoring chart.');
  expect(screen.getByRole('region', { name: 'Marked range' })).toBeVisible();
  expect(recorded('Created via plan monitoring chart.')?.number('net-impact-minutes')).toBe(30);

  const detected = (await screen.findByText('Detected slowdowns')).parentElement as HTMLElement;
  fireEvent.click(within(detected).getAllByRole('button')[0] as HTMLElement);
  await click('Record Production Incident');
  await screen.findByText('Created from detected production incident.');
  expect(recorded('Created from detected production incident.')?.number('net-impact-minutes')).not.toBe(0);

  // A colleague who opens the monitor later must not count the lost time twice.
  fireEvent.click(within(detected).getAllByRole('button')[0] as HTMLElement);
  await screen.findByText('Recorded');
  expect(screen.queryByRole('button', { name: 'Record Production Incident' })).toBeNull();
});

test('an incident of a range at night is recorded in that night, also if its time is typed without "PM"', async () => {
  const { demo, user, visit } = await startApp({
    as: 'planner',
    at: '/about',
    now: new Date('2026-06-11T04:40:00Z'),
  });
  const plan = livePlanOf(demo.db);
  await visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${plan.id}`);
  for (const button of ['Mark a Range', 'Report Incident…'])
    await user.click(await screen.findByRole('button', { name: button }));

  await user.clear(await screen.findByLabelText('Start: time'));
  await user.keyboard('10:05{Tab}');
  await user.type(screen.getByRole('textbox', { name: 'What happened' }), 'The lights went out');
  await user.click(screen.getByRole('button', { name: 'Create' }));

  const recorded = () =>
    plan.many('incidents').find((row) => row.text('description') === 'The lights went out');
  await waitFor(() => expect(recorded()?.text('start-at')).toBe('2026-06-11T03:05:00.000Z'));
});

test('refused values leave the records, a failed mix lookup is asked again, and every panel has figures', async () => {
  const { demo, user, plan, click } = await startMonitor();

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Locked' });
  const [match] = screen.getAllByLabelText<HTMLInputElement>(/^Match of/);
  fireEvent.click(match as HTMLElement);
  await screen.findByText('Locked');
  expect(match?.checked).toBe(false);

  await click('Proximity');
  const miles = await screen.findByRole<HTMLInputElement>('textbox', { name: /^Job site/ });
  const writes = () => demo.requests.filter(({ method }) => method === 'PATCH').length;
  const sent = writes();
  await user.clear(miles);
  await user.type(miles, '-2');
  await click('Update');
  expect(writes()).toBe(sent);
  await user.clear(miles);
  await user.type(miles, '2');
  await click('Update');
  await waitFor(() => expect(writes()).toBe(sent + 1));
  expect(miles.value).toBe('2');
  expect(plan.get('explicit-job-site-proximity-miles')).not.toBe(2);
  demo.faults.clear();
  await user.type(miles, '.126');
  await click('Update');
  await waitFor(() => expect(plan.get('explicit-job-site-proximity-miles')).toBe(2.13));
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Locked' });

  demo.faults.add({ path: '/v1/material-mix-design-matches', status: 500, times: 1 });
  await click('Raw Materials');
  await screen.findByText('The mix design lookup failed');
  await click('Simulator');
  await click('Add Scenario');
  await screen.findByText('Fit Trucks');
  await click('Raw Materials');
  await waitFor(() => expect(screen.getAllByText('Raw Material')).toHaveLength(2));
  // The recipe needs 1,060 of 2,000 pounds.
  expect(screen.getByText('53.0')).toBeDefined();

  const [material] = plan.many('job-production-plan-material-types');
  demo.db.add('job-production-plan-material-types', {
    'job-production-plan': plan,
    'material-type': material?.one('material-type'),
    'material-site': material?.one('material-site'),
    quantity: 10,
  });
  await click('Refresh');
  await waitFor(() => expect(screen.getAllByText('Raw Material')).toHaveLength(3));

  await click('Projection');
  const projected = async () => (await screen.findByText('Projected Rate')).parentElement?.textContent;
  const before = await projected();
  fireEvent.click(
    within(screen.getByText('Trucks that go on hauling').parentElement as HTMLElement).getAllByRole(
      'checkbox',
      { checked: true },
    )[0] as HTMLElement,
  );
  expect(await projected()).not.toBe(before);
  await user.type(screen.getByLabelText('Target rate'), '90.4{Tab}');

  await click('Simulator');
  await screen.findByText('Fit Trucks');
  await click('Projection');
  expect((await screen.findByLabelText<HTMLInputElement>('Target rate')).value).toBe('90');

  await click('Cycles');
  await screen.findByText(/the median of/);
  await click('52 min');
  const sentBefore = writes();
  await user.type(screen.getByRole('textbox', { name: 'Possible cycle minutes' }), '0{Enter}');
  await waitFor(() => expect(writes()).toBe(sentBefore + 1));
  await screen.findAllByText('Locked');
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Possible cycle minutes' }).value).toMatch(
    /0$/,
  );
  expect(document.body.textContent).not.toMatch(/NaN|Infinity|undefined/);
});

test('a cut-off that is typed as "4" is this afternoon, and not tomorrow morning', async () => {
  const { user, click } = await startMonitor((db) => livePlanOf(db).set({ 'start-time': '07:00' }));

  await click('Projection');
  await user.type(screen.getByRole('textbox', { name: 'Cut-off time' }), '4{Tab}');
  const halves = within(screen.getByRole('radiogroup', { name: 'Cut-off time: AM or PM' }));
  expect(halves.getByRole('radio', { name: 'PM' })).toBeChecked();
});

test('the simulator counts only the hours of the work itself, and calculates with the exact averages', async () => {
  const { plan, click } = await startMonitor((db) => {
    livePlanOf(db).set({ 'start-on': db.calendar.day(1) });
    for (const quantity of db.all('material-unit-of-measure-quantities')) quantity.set({ quantity: 17.6 });
  });

  await click('Simulator');
  await click('Add Scenario');
  const valueOf = async (name: string) =>
    Number((await screen.findByRole<HTMLInputElement>('textbox', { name })).value);
  expect(await valueOf('Hours left')).toBeCloseTo(hoursOf(plan), 1);
  expect(await valueOf('Tons per load')).toBe(17.6);
});

test('the simulator leaves out trucks that have ended their day', async () => {
  const { click } = await startMonitor((db) => {
    const shift = livePlanOf(db).many('material-transactions')[0]?.one('tender-job-schedule-shift');
    const [startAt, endAt] = [-240, -30].map((minutes) => db.calendar.minutesAfter(minutes));
    db.add('time-cards', { 'tender-job-schedule-shift': shift, 'start-at': startAt, 'end-at': endAt });
  });
  await screen.findByText('Done');

  await click('Simulator');
  await click('Add Scenario');
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Trucks' }).value).toBe('5');
});

test('before the first load, the simulator counts with the cycle and the load that are planned', async () => {
  const { demo, visit, click } = await startMonitor();
  const plan = addPlan(demo.db.get('job-sites', 1), {
    'start-on': demo.db.calendar.day(1),
    status: 'approved',
    'material-site-minutes-per-cycle': 10,
    'production-minutes-per-truck': 10,
    'tons-per-cycle': 17,
  });
  for (const segment of plan.many('job-production-plan-segments'))
    segment.set({ 'driving-minutes-per-cycle': 80, 'planned-unproductive-minutes-per-hour': 0 });
  await visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${plan.id}`);

  await click('Simulator');
  await click('Add Scenario');
  const valueOf = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name }).value;
  expect([valueOf('Cycle minutes'), valueOf('Tons per load')]).toEqual(['100', '17']);
});

test('a detected incident that goes on is saved without an end, and a calculator that keeps failing is given up', async () => {
  const { demo, plan, visit, click, networkIdle } = await startMonitor();
  const startAt = plan.many('material-transactions').at(-1)?.text('transaction-at');
  const calculations = () =>
    demo.requests.filter(
      ({ method, address }) => method === 'POST' && address.includes('balance-calculators'),
    ).length;

  await visit('/browse/branches/1/monitor');
  demo.faults.add({ path: '/v1/job-production-plan-supply-demand-balance-calculators', status: 422 });
  demo.faults.add({
    path: '/v1/production-incident-detectors',
    body: JSON.stringify({
      data: {
        type: 'production-incident-detectors',
        id: '1',
        attributes: { incidents: [{ start_at: startAt, end_at: null, impact_minutes: -20 }] },
      },
    }),
  });
  const before = calculations();
  await visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${plan.id}`);
  const detected = (await screen.findByText('Detected slowdowns')).parentElement as HTMLElement;
  for (let pass = 1; pass <= 4; pass++) {
    await click('Pause');
    await click('Follow');
    await networkIdle();
  }
  expect(calculations() - before).toBe(2 * 3);

  fireEvent.click(within(detected).getAllByRole('button')[0] as HTMLElement);
  await click('Record Production Incident');
  await screen.findByText('Created from detected production incident.');
  const saved = plan.many('incidents').find((row) => row.text('start-at') === startAt);
  expect(saved?.get('end-at')).toBeNull();
  expect(saved?.number('net-impact-minutes')).toBe(20);
});

test('a plan that is not live is not followed, although its first load failed', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/monitor' });
  const done = demo.db.all('job-production-plans').find((row) => row.text('status') === 'complete');

  demo.faults.add({ path: '/v1/job-production-plans', status: 503, times: 1 });
  await visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${done?.id}`);
  fireEvent.click(await screen.findByText('Try again'));
  await screen.findByText('Delivered');
  expect(await screen.findByText('Follow')).toBeTruthy();
});

test('a plan whose display units are refused is monitored in tons', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/monitor' });
  demo.faults.add({ path: /\/job-production-plan-display-unit-of-measures/, status: 422 });

  await visit(`/browse/branches/1/monitor/job-production-plan-monitoring?planId=${livePlanOf(demo.db).id}`);
  expect((await screen.findByText('Delivered')).parentElement?.textContent).toMatch(/ tons/);
});

test('an unknown plan is not found, and without a day no plans are looked for', async () => {
  const { demo, networkIdle } = await startApp({
    at: '/browse/branches/1/monitor/job-production-plan-monitoring?planId=999999',
  });
  expect(await screen.findByText('Plan not found')).toBeTruthy();

  const searches = () => demo.requests.filter(({ address }) => address.includes('start-on')).length;
  await networkIdle();
  const before = searches();
  expect(before).toBeGreaterThan(0);
  fireEvent.change(screen.getByRole('textbox', { name: 'Date' }), { target: { value: '' } });
  await networkIdle();
  expect(searches()).toBe(before);
});

test('without segments the tons fall due bit by bit, and trucks that stand still have hauled nothing in the last hour', async () => {
  const { plan, click } = await startMonitor();
  const figure = (label: string | RegExp) => screen.getByText(label).parentElement?.textContent;
  expect(figure('Last Hour')).toMatch(/[1-9]\d* tons/);

  const earlier = (at: string) => new Date(Date.parse(at) - 3 * 3_600_000).toISOString();
  for (const ticket of plan.many('material-transactions'))
    ticket.set({ 'transaction-at': earlier(ticket.text('transaction-at')) });
  for (const segment of plan.many('job-production-plan-segments')) segment.remove();
  await click('Refresh');

  await waitFor(() => expect(figure('Last Hour')).toMatch(/^Last Hour0 tons/));
  const due = Number(/(\d+) tons due by now/.exec(figure(/^(Behind|Ahead of) Plan/) ?? '')?.[1]);
  expect(due).toBeGreaterThan(0);
  expect(due).toBeLessThan(plan.number('planned-tons'));
});

test('a plan without a start time is neither behind nor ahead', async () => {
  const { plan, click } = await startMonitor();
  await screen.findByText(/^(Behind|Ahead of) Plan$/);

  plan.set({ 'start-time': null });
  await click('Refresh');
  await screen.findByText('The plan has no start time');
  expect(screen.queryByText(/^(Behind|Ahead of) Plan$/)).toBeNull();
});

test('a plan that is planned in loads is neither behind nor ahead in tons', async () => {
  const { demo, plan, click } = await startMonitor();
  await screen.findByText(/^(Behind|Ahead of) Plan$/);

  for (const segment of plan.many('job-production-plan-segments')) segment.set({ quantity: null });
  for (const material of plan.many('job-production-plan-material-types'))
    material.set({ 'unit-of-measure': demo.db.where('unit-of-measures', { name: 'Load' })[0] });
  await click('Refresh');
  await screen.findByText('No tons are planned');
  expect(screen.queryByText(/^(Behind|Ahead of) Plan$/)).toBeNull();
  expect(screen.getByText('Delivered').parentElement).toHaveTextContent(/^Delivered\d+ tons\d+ loads$/);
});

test('a plan that a colleague has cancelled says so, because its figures still look behind', async () => {
  const { plan, click } = await startMonitor();

  plan.set({ status: 'cancelled' });
  await click('Refresh');
  await screen.findByText('Cancelled');
});

test('once the work is over, its last hour says when that was', async () => {
  const { plan, click } = await startMonitor();
  const lastHour = () => screen.getByText('Last Hour').parentElement?.textContent;
  expect(lastHour()).not.toContain('until');

  plan.set({ status: 'complete' });
  await click('Refresh');
  await waitFor(() => expect(lastHour()).toMatch(/tons ?until \d+:\d\d [AP]M/));
});

test("after midnight last night's plan is still offered beside today's", async () => {
  const { user } = await startApp({
    as: 'planner',
    now: new Date('2026-06-11T05:10:00Z'),
    at: '/browse/branches/1/monitor/job-production-plan-monitoring',
  });

  await pickOption(user, 'Plan', new RegExp(LIVE_PLAN_NAME));
  await screen.findByText('Delivered');
});

test('the map shows which way the chosen routes lead, and the way to a plant for which none was chosen', async () => {
  const { demo, plan, click } = await startMonitor();
  const [segment] = plan.many('job-production-plan-segments');
  segment?.set({
    'selected-google-route': [
      { overview_polyline: '_p~iF~ps|U_ulLnnqC' },
      { overview_polyline: '_ulLnnqC_p~iF~ps|U' },
    ],
  });
  const quarry = demo.db.all('material-sites').find((site) => site !== segment?.one('material-site'));
  demo.db.add('job-production-plan-material-sites', { 'job-production-plan': plan, 'material-site': quarry });
  await click('Refresh');
  await click('Routes');

  await screen.findByTitle('To the material site');
  await screen.findByTitle('From the material site');
  await screen.findByTitle(`To ${quarry?.text('name')} and back`);
});

test('a truck with two time cards works until the later one ends', async () => {
  const { store, demo } = await startServices();
  const { db } = demo;
  const shift = db.all('tender-job-schedule-shifts')[0];
  for (const card of shift?.many('time-cards') ?? []) card.remove();
  for (const [from, to] of [
    ['06:00', '10:00'],
    ['10:30', '15:00'],
  ])
    db.add('time-cards', {
      'tender-job-schedule-shift': shift,
      'start-at': db.calendar.at(0, from ?? ''),
      'end-at': db.calendar.at(0, to ?? ''),
    });

  const held = await store.find('job-production-plan-monitoring.tender-job-schedule-shift', shift?.id ?? '', {
    include: 'time-cards',
  });
  expect(held.timeCardEndAt).toEqual(new Date(String(db.calendar.at(0, '15:00'))));
});
