import { expect, test } from 'vitest';
import { type DayLoad, productionRates, totalAt, truckFrequencies, valueAt } from './day-series';

const at = (time: string) => new Date(`2031-03-04T${time}Z`);

const loadsAt = (...times: string[]): DayLoad[] =>
  times.map((time) => ({ at: at(time), tons: 20, isOutbound: true, materialTypeId: '1' }));

test('trucks every ten minutes are ten minutes apart, and the first and last have no neighbours to measure', () => {
  expect(truckFrequencies(loadsAt('08:00', '08:10', '08:20', '08:40'))).toEqual([
    { x: at('08:10'), y: 10 },
    { x: at('08:20'), y: 15 },
  ]);
  expect(truckFrequencies(loadsAt('08:00', '08:10'))).toEqual([]);
});

test('a rate starts once an hour has passed, and counts every load of its minute', () => {
  expect(productionRates(loadsAt('08:00:00', '08:40:00', '09:00:10'))).toEqual([]);

  const rates = productionRates(loadsAt('08:00:00', '09:00:20', '09:00:50'));
  expect(rates.map(({ y }) => y)).toEqual([40, 40]);
});

test('values between two points lie on the line between them', () => {
  const points = [
    { x: at('08:00'), y: 100 },
    { x: at('08:10'), y: 200 },
  ];

  expect(valueAt(points, at('08:04'))).toBe(140);
  expect(valueAt(points, at('09:00'))).toBe(0);
  expect(totalAt(points, at('08:09'))).toBe(100);
});
