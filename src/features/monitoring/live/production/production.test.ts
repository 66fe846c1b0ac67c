import { hourlyRates } from '@lib/hauling/hourly-rates';
import { expect, test } from 'vitest';
import { moved, resized } from '../chart/marked-range';
import { jobSiteTrail } from '../map/job-site-trail';
import { changed, type Scenario, withTrucksNeeded } from '../simulator/scenario';
import { countSteps } from './count-steps';
import { cutOffTime, cycleForRate } from './cut-off';
import { plannedTonsAt, timedSegments } from './planned-quantity';
import { projectedRate, projectLoads } from './projection';
import { isTruckActive, minutesSinceLastLoad, workingSpans } from './truck-activity';

const at = (time: string) => new Date(`2030-05-15T${time}:00Z`);
const span = (from: string, to: string) => ({ startAt: at(from), endAt: at(to) });
const TRUCKS = [{ lastTransactionAt: at('09:00') }, { lastTransactionAt: at('09:10') }];
const OUTLOOK = { tons: 0, tonsAvg: 10, target: 45, cycleMinutes: 60, now: at('09:15') };

test.each([
  [{}, ['10:00', '10:10', '11:00', '11:10', '12:00']],
  [{ target: 40 }, ['10:00', '10:10', '11:00', '11:10']],
  [{ cutOffAt: at('11:05') }, ['10:00', '10:10', '11:00']],
  [{ cutOffAt: at('09:30') }, []],
  [{ tons: 45 }, []],
  // Both trucks are overdue, so their loads are expected now.
  [{ now: at('10:50') }, ['10:50', '10:50', '11:50', '11:50', '12:50']],
  [{ now: at('10:05') }, ['10:05', '10:10', '11:05', '11:10', '12:05']],
  [{ cycleMinutes: null }, []],
])('the projection with %o', (change, times) => {
  expect(projectLoads(TRUCKS, { ...OUTLOOK, ...change }).map((load) => load.transactionAt)).toEqual(
    times.map(at),
  );
});

test('a projection that ends before the last ticket has no rate, and then no rate sets a cycle', () => {
  const loads = projectLoads(TRUCKS, OUTLOOK);
  const plan = { cycleMinsAvg: 40, cutOffAvgCycleMinutes: null, projectedProductionRate: 90 };

  expect(projectedRate(loads, 0, at('10:00'))).toBe(25);
  expect(projectedRate(loads, 0, at('12:30'))).toBeUndefined();
  expect([120, 0.4, null].map((rate) => cycleForRate(rate, plan))).toEqual([30, null, null]);
  expect(cycleForRate(120, { ...plan, projectedProductionRate: undefined })).toBeNull();
});

test('a cut-off that has passed is tomorrow', () => {
  const plan = { startAt: at('06:00'), zone: 'utc' } as const;

  expect(cutOffTime('16:00', plan, at('14:30'))).toEqual(at('16:00'));
  expect(cutOffTime('05:00', plan, at('14:30'))).toEqual(new Date('2030-05-16T05:00Z'));
});

test('a truck stops counting after two cycles, and one without a card works until its last ticket', () => {
  const truck = {
    lastTransactionAt: at('09:00'),
    startAt: at('06:00'),
    transactions: [{ transactionAt: at('07:00') }],
  };

  expect(['10:19', '10:20'].map((now) => isTruckActive(truck, 40, at(now)))).toEqual([true, false]);
  expect(workingSpans([truck])).toEqual([span('07:00', '09:00')]);
  expect(countSteps([span('10:00', '10:05'), span('10:00', '10:09')]).map(({ y }) => y)).toEqual([
    0, 2, 2, 1, 1, 0,
  ]);
});

test.each([
  ['14:20', undefined, 40],
  ['14:20', '14:50', 30],
  ['15:10', undefined, 50],
  ['15:10', '14:50', 0],
])('the minutes since a ticket at %s with a card until %s are %i', (last, cardEnd, minutes) => {
  const truck = { lastTransactionAt: at(last), timeCardEndAt: cardEnd ? at(cardEnd) : null };

  expect(minutesSinceLastLoad(truck, at('15:00'), at('16:00'))).toBe(minutes);
});

test('nothing is due before the first segment, and everything after the last', () => {
  const segments = timedSegments(
    [
      { quantity: 100, plannedMinutes: 60 },
      { quantity: 300, plannedMinutes: 60 },
    ],
    at('07:00'),
  );

  expect(['06:00', '07:30', '08:30', '10:00'].map((time) => plannedTonsAt(segments, at(time)))).toEqual([
    0, 50, 250, 400,
  ]);
});

test('the hourly rate starts after the first hour', () => {
  const loads = ['07:00', '07:30', '08:00', '08:30'].map((time) => ({ transactionAt: at(time), tons: 10 }));

  expect(hourlyRates(loads)).toEqual([{ x: at('08:30'), y: 20, hourBeforeProduction: 20 }]);
});

test('an edge dragged past the other takes it over, and a range never leaves the axis', () => {
  const range = span('10:00', '10:30');

  expect(resized(range, 'startAt', at('10:45'))).toMatchObject({
    range: span('10:30', '10:30'),
    edge: 'endAt',
  });
  expect(moved(range, 60_000, span('09:00', '10:30'))).toBe(range);
});

test('the trail of a job site leaves out its small movements, but not a return to its address', () => {
  const placeAt = (meters: number) => ({ lat: 41.8 + meters / 111_195, lng: -88.4 });
  const reports = [4, 8, 200, 203, 206, 2].map((meters) => {
    const { lat, lng } = placeAt(meters);
    return [`${meters} m`, [String(lat), lng]] as const;
  });

  const trail = jobSiteTrail(reports, placeAt(0));
  expect(trail.map((point) => [point.at, Math.round(point.movedByMeters), point.isJobSite])).toEqual([
    ['4 m', 4, true],
    ['8 m', 4, true],
    ['200 m', 192, false],
    ['206 m', 6, false],
    ['2 m', 204, true],
  ]);
  expect(trail.at(-1)?.totalMovement).toBeCloseTo(410, 0);
});

test('a scenario keeps its locked values, and never shows an endless one', () => {
  const scenario: Scenario = {
    lockedField: 'truckCount',
    lockedDemandField: 'hoursLeft',
    truckCount: 6,
    loadPerTruck: 20,
    cycleTime: 60,
    productionRate: 120,
    tonsRemaining: 300,
    hoursLeft: 2,
    demandRate: 150,
  };

  expect(changed(scenario, 'productionRate', 240)).toMatchObject({ truckCount: 6, cycleTime: 30 });
  expect(changed(scenario, 'hoursLeft', 0).demandRate).toBeNull();
  expect(withTrucksNeeded(scenario)).toMatchObject({ truckCount: 8, productionRate: 160 });
});
