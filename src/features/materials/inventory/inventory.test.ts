import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { forecastState } from './dashboard/forecast-state';
import { plannedPlanIds } from './dashboard/planned-plans';
import { placeAmong, pointsOf, roundedTop, spanOf, visibleBars, waterfall } from './dashboard/waterfall';

const ZONE = CHICAGO;
const at = (time: string) => new Date(`2030-05-14T${time}:00-05:00`);

const UNTIL = at('22:00');

const forecast = (calculated: string, level: number, ...amounts: number[]) => ({
  materialSiteId: '1',
  estimateAt: at('23:00'),
  calculatedAt: at(calculated),
  mostRecentInventoryEstimate: { estimatedAt: at('06:00'), amountTons: level },
  details: amounts.map((amount, index) => ({
    amount_tons: String(amount),
    transaction_at: at(`1${index}:30`).toISOString(),
  })),
});

test('only the newest forecast that goes far enough is drawn, from the estimate that it starts from', () => {
  const points = pointsOf(
    [
      forecast('07:00', 450, -50),
      forecast('08:00', 500, -120, 40),
      { ...forecast('09:00', 500, -120), estimateAt: at('12:00') },
    ],
    { since: at('00:00'), until: UNTIL },
  );
  const bars = waterfall(points, 6, ZONE);

  expect(bars.map(({ start, end }) => [start, end])).toEqual([
    [0, 500],
    [500, 380],
    [380, 420],
    [0, 420],
  ]);
  expect(visibleBars(bars, at('11:00')).map(({ start }) => start)).toEqual([0, 380, 0]);
});

test('without a recent forecast only the latest estimate is drawn', () => {
  const points = pointsOf([forecast('07:00', 450, -50), forecast('08:00', 500, -120)], {
    since: at('23:30'),
    until: UNTIL,
  });

  expect(points.map(({ tons }) => tons)).toEqual([500]);
});

test.each([
  ['14:35', 6, '05/14 12 PM - 6 PM'],
  ['21:10', 5, '05/14 8 PM - 1 AM'],
])('%s lies in a span of %i hours: %s', (time, interval, label) => {
  expect(spanOf(at(time), interval, ZONE).label).toBe(label);
});

test('a truck is drawn where its time lies among the spans, and the time between them takes no room', () => {
  const starts = [at('06:00'), at('18:00')];
  const placeOf = (time: string) => placeAmong(starts, at(time), 6);

  expect(['05:00', '09:00', '14:00', '21:00'].map(placeOf)).toEqual([0, 0.5, 1, 1.5]);
});

test.each([
  [813, 900],
  [3450, 4000],
  [100, 100],
  [0.5, 0.5],
  [-20, 1],
])('a chart of up to %d tons ends at %d', (level, top) => {
  expect(roundedTop([0, level])).toBe(top);
});

test.each([
  ['there', 'one that starts from the newest estimate', ['08:00'], at('08:05')],
  ['there', 'one from before an estimate that lies in the future', ['08:00', '20:00'], at('08:05')],
  ['missing', 'one that is older than the newest estimate', ['08:00', '11:00'], at('08:05')],
  ['awaited', 'one that is still being worked out', ['08:00'], null],
])('a forecast is %s: %s', (state, _name, seen, calculatedAt) => {
  const estimates = seen.map((time) => ({ estimatedAt: at(time) }));
  const forecasts = [
    { estimateAt: at('23:00'), calculatedAt, mostRecentInventoryEstimate: { estimatedAt: at('08:00') } },
  ];

  expect(forecastState(forecasts, estimates, { now: at('12:00'), until: at('22:00') })).toBe(state);
  expect(forecastState(forecasts, estimates, { now: at('12:00'), until: at('23:30') })).toBe('missing');
});

test('a forecast without an estimate counts only until somebody enters one', () => {
  const forecasts = [
    { estimateAt: at('23:00'), calculatedAt: at('08:05'), mostRecentInventoryEstimate: null },
  ];
  const times = { now: at('12:00'), until: at('22:00') };

  expect(forecastState(forecasts, [], times)).toBe('there');
  expect(forecastState(forecasts, [{ estimatedAt: at('07:00') }], times)).toBe('missing');
});

test('a movement names its plans itself, or in a list', () => {
  const source = { source_kind: 'planned', source_type: 'JobProductionPlan', source_id: 7 };
  const movement = { amount_tons: '-20', transaction_at: at('10:00').toISOString() };

  expect(plannedPlanIds({ ...movement, ...source })).toEqual(['7']);
  const details = [source, { ...source, source_id: 8, source_kind: 'actual' }];
  expect(plannedPlanIds({ ...movement, details })).toEqual(['7']);
});
