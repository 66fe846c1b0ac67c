import { spawn } from '@core/tasks/spawn';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { PLAN_SHOW_QUERY } from '@features/plans/frame/plan-show-query';
import { hoursBetween } from '@lib/dates/instant';
import { formatNumber } from '@lib/numbers/format-number';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { analyseDay, gapsBetween, goalLine, productionHours } from './day-analysis';
import { ProductionAnalysis } from './production-analysis';
import { shadesOf } from './truck-stack-chart';

const at = (time: string) => new Date(`2030-05-15T${time}:00Z`);

test("a day is retraced from its tickets, and its playback moves the trucks' trips on", async () => {
  const { demo, store, show } = await startPiece();
  const plan = await store.find('job-production-plan', livePlanOf(demo.db).id, PLAN_SHOW_QUERY);
  show(<ProductionAnalysis plan={plan} />);

  const slider = await screen.findByLabelText<HTMLInputElement>('Time of day');
  fireEvent.change(slider, { target: { value: slider.max } });
  await waitFor(() => expect(screen.getAllByText(/^[1-9]\d* trips$/)).toHaveLength(2));
  const [drive = document.body] = screen.getAllByText(/Driving/, { selector: 'title' });
  fireEvent.click(drive);
  fireEvent.change(slider, { target: { value: (Number(slider.min) + Number(slider.max)) / 2 } });
  screen.getByText(/^ ?· (Driving|Waiting|Loading)/);
  fireEvent.click(screen.getByText('Start Over'));
  expect(screen.queryByText(/trips$/)).toBeNull();

  const tons = () => screen.getByText('Tons').nextElementSibling?.textContent;
  const before = tons();
  const ticket = livePlanOf(demo.db).many('material-transactions').at(-1);
  ticket?.many('material-unit-of-measure-quantities')[0]?.set({ quantity: 400 });
  fireEvent.click(screen.getByText('Refresh'));
  await waitFor(() => expect(tons()).not.toBe(before));

  const open = (tab: string) =>
    fireEvent.click(screen.getByText(tab, { selector: '[aria-label=Analysis] *' }));
  for (const tab of ['Production', 'Cycle Times']) {
    open(tab);
    expect(document.body.textContent).not.toMatch(/NaN|Infinity|undefined/);
  }

  // What the user has chosen in a view outlasts a look at another one.
  const outliers = () => screen.getByRole('switch', { name: 'Leave out outliers' });
  fireEvent.click(outliers());
  open('Production');
  fireEvent.click(screen.getByRole('button', { name: 'Segment 1' }));
  const chosen = screen.getByText(/an hour$/).textContent;
  open('Cycle Times');
  expect(outliers()).not.toBeChecked();
  open('Production');
  expect(screen.getByText(/an hour$/).textContent).toBe(chosen);
});

test('before the first ticket the plan of the day shows', async () => {
  const { demo, store, show } = await startPiece();
  const row = livePlanOf(demo.db);
  for (const ticket of row.many('material-transactions')) ticket.remove();
  show(<ProductionAnalysis plan={await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY)} />);

  await screen.findByText('Nothing to analyse yet');
  expect(screen.getByText(/^Planned Tons/).parentElement).toHaveTextContent(/[1-9]\d* tons$/);
});

test.each([3, 9])(
  'a truck whose last load left after %i hours brings it to the job, and goes home',
  async (hours) => {
    const { demo, store } = await startPiece();
    const { db } = demo;
    const startAt = db.calendar.minutesAfter(-12 * 60);
    const { plan: row, shift } = addWorkingShift(db, startAt);
    const ofShift = { 'tender-job-schedule-shift': shift };
    db.add('service-events', { ...ofShift, kind: 'ready_to_work', 'occurred-at': startAt });
    const loadedAt = db.calendar.minutesAfter(hours * 60, startAt);
    const trip = db.add('trips', ofShift);
    addLiveTicket(db, 'accepted', { trip, 'job-production-plan': row, 'transaction-at': loadedAt });

    const plan = await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY);
    const { trucks } = await spawn(store, () => analyseDay(plan));
    const last = trucks[0]?.stateLog.at(-1);
    expect(last && hoursBetween(loadedAt, last.endAt)).toBeCloseTo(0.5, 1);
  },
);

test('the planned tons are those of the minute, and reach the goal after 7 hours and 5 minutes', async () => {
  const { demo, store } = await startPiece();
  const { id } = addPlan(demo.db.get('job-sites', 1));
  const plan = await store.find('job-production-plan', id, { include: 'job-production-plan-segments' });
  // These take 155 minutes, after 240 minutes for 480 tons and a pause of 30.
  Object.assign(plan.jobProductionPlanSegmentsSorted.at(-1) ?? {}, { quantity: 310, quantityPerHour: 120 });

  const line = goalLine(plan, at('12:00'));
  expect([line[45], line.at(-1)]).toEqual([
    { x: at('12:45'), y: 90 },
    { x: at('19:05'), y: 790 },
  ]);
});

test('without segments, the planned tons follow from the materials and the hours', async () => {
  const { store } = await startPiece();
  const plan = store.create('job-production-plan', { startAt: at('11:30'), goalHours: 7.25 });
  expect(goalLine(plan, at('12:00'))).toEqual([]);

  store.create('job-production-plan-material-type', { jobProductionPlan: plan, quantity: 290 });
  const line = goalLine(plan, at('12:00'));
  expect([line[60], line.at(-1)]).toEqual([
    { x: at('13:00'), y: 40 },
    { x: at('19:15'), y: 290 },
  ]);
});

test('the day shows although the user may not see its incidents', async () => {
  const { demo, store, show } = await startPiece();
  const plan = await store.find('job-production-plan', livePlanOf(demo.db).id, PLAN_SHOW_QUERY);
  demo.faults.add({ path: /\/incidents/, status: 403 });

  show(<ProductionAnalysis plan={plan} />);
  expect(await screen.findByText('Production Hours')).toBeVisible();
});

test('the chart draws also the loads whose tickets have no shift', async () => {
  const { demo, store, show } = await startPiece();
  const row = livePlanOf(demo.db);
  for (const ticket of row.many('material-transactions')) ticket.set({ trip: null });
  show(<ProductionAnalysis plan={await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY)} />);

  await screen.findByText('Nothing to analyse yet');
  expect(screen.getByText('Produced Tons').parentElement).toHaveTextContent(/[1-9]\d* tons$/);
});

test('the tons of a range include the loads whose tickets have no shift', async () => {
  const { demo, store, show, user } = await startPiece();
  const row = livePlanOf(demo.db);
  const [first, second] = row.many('material-transactions');
  for (const ticket of row.many('material-transactions')) {
    if (ticket !== first && ticket !== second) ticket.remove();
  }
  second?.set({ trip: null });
  const tons = [first, second].map(
    (ticket) => ticket?.one('material-unit-of-measure-quantities')?.number('quantity') ?? 0,
  );
  show(<ProductionAnalysis plan={await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY)} />);

  await user.click(await screen.findByRole('radio', { name: 'Production' }));
  const total = formatNumber(
    tons.reduce((sum, each) => sum + each, 0),
    { precision: 1 },
  );
  expect(await screen.findByText(`${total} tons`)).toBeVisible();
});

test('an incident among the cycle times opens', async () => {
  const { demo, router, visit } = await startApp();
  const plan = livePlanOf(demo.db);
  const incident = demo.db.add('production-incidents', {
    'job-production-plan': plan,
    'start-at': plan.text('start-at'),
  });
  const address = `/browse/branches/1/customers/1/job-production-plans/${plan.id}`;
  await visit(`${address}?openCards=production_analysis_section`);

  fireEvent.click(await screen.findByText('Cycle Times'));
  fireEvent.click(await screen.findByRole('button', { name: /^Incident,/ }));
  await waitFor(() => expect(router.current?.path).toBe(`${address}/incidents/${incident.id}`));
});

test('incidents that overlap cost their time once, and only those that held up the entire crew', () => {
  const incident = (id: string, kind: string, from: string, until: string) => ({
    id,
    kind,
    startAt: at(from),
    endAt: at(until),
  });
  const incidents = [
    incident('1', 'weather', '08:00', '09:00'),
    incident('2', 'plant', '08:30', '09:30'),
    incident('3', 'trucking', '10:00', '12:00'),
  ];

  expect(productionHours({ startAt: at('07:00'), endAt: at('15:00') }, incidents)).toEqual({
    productionHours: 8,
    nonImpactedProductionHours: 6.5,
  });
});

test('the longest wait of a truck is the darkest, and work keeps its colour', () => {
  const state = (name: 'wait_at_job_site' | 'driving_to_job_site', duration: number) =>
    ({ name, duration }) as Parameters<ReturnType<typeof shadesOf>>[0];
  const [short, long, drive] = [
    state('wait_at_job_site', 5),
    state('wait_at_job_site', 40),
    state('driving_to_job_site', 60),
  ];
  const shadeOf = shadesOf([short, long, drive]);

  expect(shadeOf(long)).toBeGreaterThan(shadeOf(short));
  expect(shadeOf(drive)).toBe(0);
  expect(shadesOf([short])(short)).toBeCloseTo(1 - 0.7 ** 2.4);
});

test('the gaps run over the whole fleet', () => {
  const tickets = ['07:00', '07:12', '07:12', '07:20'].map((time, id) => ({
    id: `${id}`,
    transactionAt: at(time),
  }));

  expect(gapsBetween(tickets)).toEqual({
    timesFromLastTransaction: { 0: 0, 1: 12, 2: 0, 3: 8 },
    minimumTimeBetweenTransactions: 8,
  });
});
