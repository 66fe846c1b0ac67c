import { expect, test } from 'vitest';
import {
  asphaltProductionWindows,
  costCodePartitions,
  dayPeriods,
  intervalsOf,
  minutesPerTruck,
  rowTop,
  shippedBefore,
  siloCount,
  siloPressure,
  truckPressure,
} from './load-out-layout';

const at = (time: string) => new Date(`2031-03-04T${time}Z`);
const period = (start: string, end: string) => ({ startAt: at(start), endAt: at(end) });

test('plans make one period until two hours lie between them', () => {
  expect(dayPeriods([period('15:00', '18:00'), period('06:00', '10:00'), period('11:00', '13:00')])).toEqual([
    period('06:00', '13:00'),
    period('15:00', '18:00'),
  ]);
});

test('each asphalt mix takes a silo from an hour before its first load to an hour after its last', () => {
  const load = (time: string, id: string, isAsphalt = true) => ({
    at: at(time),
    materialType: { id, isAsphalt },
  });
  const windows = asphaltProductionWindows([
    load('09:00', '1'),
    load('08:00', '1'),
    load('11:30', '2'),
    load('12:00', '2'),
    load('10:00', '3', false),
  ]);

  expect(windows).toEqual([
    { materialTypeId: '1', ...period('07:00', '10:00') },
    { materialTypeId: '2', ...period('10:30', '13:00') },
  ]);
  expect(siloCount(windows, period('10:00', '10:30'))).toBe(1);
  expect(siloCount(windows, period('10:30', '11:00'))).toBe(1);
});

test('slices cover the whole span, and a load belongs to the slice that it begins', () => {
  const slices = intervalsOf(period('06:00', '07:10'), 30);
  expect(slices).toHaveLength(3);

  const loads = [{ at: at('07:00') }, { at: at('07:10') }, { at: at('07:20') }];
  expect(slices.map((slice) => minutesPerTruck(loads, slice))).toEqual([undefined, undefined, 10]);
});

test.each([
  [truckPressure(10, 5), false, 0.46],
  [truckPressure(3, 5), true, 0.7],
  [truckPressure(0, 5), false, 0.05],
  [siloPressure(6, 4), true, 0.667],
  [siloPressure(3, 4), false, 0.235],
  [siloPressure(8), false, 0.46],
])('pressure %j', ({ isWarning, position }, expectedWarning, expectedPosition) => {
  expect(isWarning).toBe(expectedWarning);
  expect(position).toBeCloseTo(expectedPosition, 3);
});

test('rows stand on one another, the last on the bottom padding', () => {
  const rows = [
    { height: 2, padding: 1.5 },
    { height: 2, padding: 1.5 },
  ] as const;
  const chart = { svgHeight: 100, rows, padding: { bottom: 5 } };

  expect(rows.map((row) => rowTop(chart, row))).toEqual([88, 91.5]);
});

test('shipped totals count what leaves the plant as negative; cost codes make runs', () => {
  const load = (quantity: string, start_site_type: 'MaterialSite' | 'JobSite') => ({
    at: '',
    quantity,
    material_site_id: 1,
    material_type_id: 7,
    start_site_type,
  });

  expect(
    shippedBefore([load('20.5', 'MaterialSite'), load('5', 'JobSite'), load('9', 'JobSite')], 1),
  ).toEqual([{ materialTypeId: 7, loads: 2, tons: -15.5 }]);

  const [a, b] = [{ costCode: { id: 'a' } }, { costCode: { id: 'b' } }];
  expect(costCodePartitions([a, a, b, a])).toEqual([[a, a], [b], [a]]);
});
