import { ServerError } from '@core/errors/server-error';
import { spawn } from '@core/tasks/spawn';
import { sumBy } from '@lib/numbers/statistics';
import { loadSummary } from '@records/summaries/load-summary';
import { figureIn, type SummaryTable } from '@records/summaries/summary-table';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { addHistory } from './add-history';

const ALWAYS = { startOn: '2000-01-01', endOn: '2100-01-01' };
const sum = ({ rows }: SummaryTable, column: string) => sumBy(rows, (row) => figureIn(row, column));

async function start() {
  const { store, demo } = await startServices();
  const ask = async (...[type, request]: [Parameters<typeof loadSummary>[1], object]) =>
    spawn(store, () => loadSummary(store, type, request));

  return { ask, db: demo.db };
}

test('shifts, plans, tickets, cycles and driver days tell the same story, over more than a year', async () => {
  const { ask, db } = await start();
  addHistory(db);

  const shifts = await ask('shift-summary', { ...ALWAYS, groupBy: ['year', 'month'] });
  const plans = await ask('job-production-plan-summary', { ...ALWAYS, groupBy: ['customer'] });
  const tickets = await ask('material-transaction-summary', { groupBy: ['job_production_plan'] });
  const cycles = await ask('cycle-summary', { groupBy: ['origin', 'destination'] });
  const days = await ask('driver-day-summary', { groupBy: ['time_card_cost_band_50'] });

  const tons = figureIn(shifts.total, 'tons_sum') ?? 0;
  const cost = sumBy(db.all('time-cards'), (card) => card.number('cost-amount'));

  expect(shifts.rows.length).toBeGreaterThanOrEqual(14);
  expect(tons).toBeGreaterThan(0);
  for (const summary of [shifts, plans, cycles]) expect(sum(summary, 'tons_sum')).toBeCloseTo(tons);
  expect(
    sum(tickets, 'tons_sum') - Number(tickets.rows.find((row) => !row.job_production_plan_id)?.tons_sum),
  ).toBeCloseTo(tons);
  expect(sum(shifts, 'cost_sum')).toBeCloseTo(cost);
  expect(sum(days, 'time_card_cost_sum')).toBeCloseTo(cost);
  expect(sum(plans, 'truck_spend_sum')).toBeCloseTo(sum(shifts, 'revenue_sum'));
});

test('filters come in either spelling, as lists and with booleans as text; unknown keys are refused', async () => {
  const { ask } = await start();
  const filters = { trucker: '1,3', 'expects-time-cards': true, is_stockpiling: 'false' };

  const { rows } = await ask('shift-summary', { ...ALWAYS, groupBy: ['trucker'], filters });
  expect(rows.map((row) => row.trucker)).toEqual([1, 3]);

  await expect(ask('shift-summary', { ...ALWAYS, groupBy: ['colour'] })).rejects.toThrow(ServerError);
  await expect(ask('cycle-summary', { filters: { colour: 'red' } })).rejects.toThrow(ServerError);
});

test('a ticket summary is sorted and cut, and a plan summary split at a day', async () => {
  const { ask, db } = await start();
  const groupBy = ['material_type'];

  const all = await ask('material-transaction-summary', { groupBy });
  const top = await ask('material-transaction-summary', { groupBy, sort: ['tons_sum:desc'], limit: 1 });
  expect(top.rows.map((row) => row.tons_sum)).toEqual([
    Math.max(...all.rows.map((row) => Number(row.tons_sum))),
  ]);

  const afterDate = db.calendar.day(1);
  const split = await ask('job-production-plan-summary', { ...ALWAYS, afterDate, groupBy: ['after'] });
  expect(split.rows.map((row) => [row.after, row.tons_sum === 0])).toEqual([
    [false, false],
    [true, true],
  ]);
});
