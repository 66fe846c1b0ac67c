import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { describe, expect, it } from 'vitest';
import { MaterialTransactionProduction } from './material-transaction-production';

const at = (time: string) => new Date(`2026-06-10T${time}Z`);

async function productionOf(loads: [time: string, tons: number, isOnPlan?: boolean][]) {
  const { app, store } = await startServices();
  const unitOfMeasure = await store.find('unit-of-measure', '2');

  const tickets = loads.map(([time, quantity, isOnPlan]) => {
    const jobProductionPlan = isOnPlan ? store.create('job-production-plan') : null;
    const ticket = store.create('material-transaction', { transactionAt: at(time), jobProductionPlan });
    store.create('material-unit-of-measure-quantity', {
      materialTransaction: ticket,
      unitOfMeasure,
      quantity,
    });
    return ticket;
  });

  return {
    tickets,
    production: new MaterialTransactionProduction(app, {
      materialTransactions: tickets,
      timeZoneId: CHICAGO,
    }),
  };
}

async function recordWith<Type extends 'material-transaction-summary' | 'material-transaction-rate-summary'>(
  type: Type,
  attributes: Record<string, unknown>,
) {
  const { store } = await startServices();
  store.push({ data: { type: type.replace(/y$/, 'ies'), id: '1', attributes } });

  return store.find(type, '1');
}

describe('production', () => {
  it('runs up the tons in order of time, on and off plan', async () => {
    const { tickets, production } = await productionOf([
      ['08:00', 5],
      ['06:00', 20, true],
      ['07:00', 22, true],
    ]);

    expect(await production.calculateCumulativeTonsTask.perform()).toEqual({ onPlan: 42, offPlan: 5 });
    expect(tickets.map((ticket) => ticket.cumTons)).toEqual([47, 20, 42]);
  });

  it('counts each ticket at the first point of its minute', async () => {
    const { production } = await productionOf([
      ['10:00:30', 20],
      ['10:02:10', 22],
    ]);

    expect(await production.minuteWiseProduction.wait()).toEqual([
      { time: at('10:00:00'), minuteTons: 20, producedTons: 20 },
      { time: at('10:00:30'), minuteTons: 0, producedTons: 20 },
      { time: at('10:01:30'), minuteTons: 0, producedTons: 20 },
      { time: at('10:02:30'), minuteTons: 22, producedTons: 42 },
    ]);
  });

  it('has a rate for each full hour before the end, and follows its list', async () => {
    const { tickets, production } = await productionOf([
      ['06:00', 20],
      ['07:00', 21],
      ['07:20', 22],
      ['08:30', 23],
    ]);

    expect(await production.hourlyProductionRate.wait()).toEqual([
      { time: at('07:00'), rate: 21 },
      { time: at('08:00'), rate: 22 },
    ]);

    production.materialTransactions = tickets.slice(0, 2);
    expect(await production.hourlyProductionRate.wait()).toEqual([]);
  });
});

describe('rate summary', () => {
  it('works out each hour of the day', async () => {
    const results = [
      { date: '2026-06-08', hour: 6, tons_sum: '120.5' },
      { date: '2026-06-09', hour: 6, tons_sum: '0.0' },
      { date: '2026-06-10', hour: 6, tons_sum: 59.5 },
      { date: '2026-06-10', hour: 7, tons_sum: 0 },
    ];
    const summary = await recordWith('material-transaction-rate-summary', {
      results,
      'sparse-results': [results[0], results[2]],
    });

    expect([summary.totalTons, summary.sellingHoursPct, summary.sellingDaysPct]).toEqual([180, 0.5, 2 / 3]);
    expect(summary.statisticsByHour[6]).toMatchObject({
      totalMean: 60,
      sparseMean: 90,
      max: 120.5,
      sellingPct: 2 / 3,
    });
  });

  it('is all zeros without rows', async () => {
    const summary = await recordWith('material-transaction-rate-summary', {});

    expect([summary.totalTons, summary.sellingHoursPct, summary.sellingDaysPct]).toEqual([0, 0, 0]);
    expect(summary.statisticsByHour[0]).toMatchObject({ totalMean: 0, sparseMean: 0, max: 0, sellingPct: 0 });
  });
});

it('keys the rows of a summary both ways, and keeps midnight', async () => {
  const summary = await recordWith('material-transaction-summary', {
    headers: ['hour', 'tons_sum'],
    'metric-headers': ['tons_sum'],
    values: [
      [0, 12],
      ['0', 13],
      [null, 14],
    ],
  });

  expect(summary.attributeHeaders).toEqual(['hour']);
  expect(summary.rows[0]).toEqual({ hour: 0, tons_sum: 12, tonsSum: 12 });
  expect(summary.rows.map((row) => row.hour)).toEqual([0, 0, null]);
});
