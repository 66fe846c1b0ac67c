import { spawn } from '@core/tasks/spawn';
import { addMinutes } from '@lib/dates/instant';
import { estimateShiftEnd } from '@spare/records/truck-states/shift-end-estimate';
import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { initializeTruckState } from './initialize-truck-state';
import { getAdjustedEndAtDuration, type PacedPlan } from './shift-end-estimate';
import { type HauledShift, truckCyclesOf } from './truck-cycles';
import { truckStateLog } from './truck-state-log';

const at = (time: string) => new Date(`2025-06-11T${time}-05:00`);
const MINUTES = { drivingMinutesPerCycle: 40, materialSiteMinutesPerCycle: 6, productionMinutesPerTruck: 8 };
const plan: PacedPlan = { getSegmentAttribute: (_, name) => MINUTES[name] };
const gaps = { timesFromLastTransaction: { 0: 3, 1: 11, 2: 10 }, minimumTimeBetweenTransactions: 5 };

function shiftWith(times: string[], isAsphalt = true): HauledShift {
  return {
    id: '7',
    timeZoneId: CHICAGO,
    impliedStartAt: at('07:00'),
    impliedEndAt: at('10:00'),
    endAt: at('15:00'),
    tickets: times.map((time, index) => ({
      id: String(index),
      transactionAt: at(time),
      materialType: { name: 'Surface', isAsphalt },
    })),
  };
}

test.each([
  [23 * 60 + 59, 1439, 0],
  [24 * 60, 0, 1],
  [49 * 60, 60, 1],
  [-30, -30, 0],
])('an end %i minutes on counts as %i minutes, with %i errors', (minutes, duration, errorCount) => {
  const adjusted = getAdjustedEndAtDuration(shiftWith([]), at('07:00'), addMinutes(at('07:00'), minutes));

  expect([adjusted.duration, adjusted.errors.length]).toEqual([duration, errorCount]);
});

test('a ticket before the check-in moves the check-in back, and asphalt gets a closing cycle', () => {
  const { cycles, checkInAt, warnings } = truckCyclesOf(shiftWith(['06:50:40', '08:00', '09:00']), gaps);

  expect(warnings).toEqual(['Shift #7: Transaction at 11 6:50 CDT is before the checkin time: 11 7:00 CDT']);
  expect(checkInAt).toEqual(at('06:50'));
  expect(
    cycles.map((cycle) => [
      cycle.cycleTime,
      cycle.timeFromPreviousTransaction,
      cycle.isWaitingAtJobSite,
      cycle.isWaitingAtMaterialSite,
    ]),
  ).toEqual([
    [0, 3, false, true],
    [70, 11, true, false],
    [60, 10, false, false],
    [0, 360, true, false],
  ]);
});

test('what a round took beyond the plan was spent waiting', () => {
  const { stateLog } = truckStateLog(shiftWith(['07:10', '08:20'], false), plan, gaps);

  expect(stateLog.map(({ name, duration }) => `${name} ${duration}`)).toEqual([
    'wait_at_material_site 4',
    'handle_load_at_material_site 6',
    'driving_to_job_site 20',
    'wait_at_job_site 16',
    'handle_load_at_job_site 8',
    'driving_to_material_site 20',
    'handle_load_at_material_site 6',
  ]);
  expect(stateLog.at(-1)?.endAt).toEqual(at('08:20'));
  expect(truckStateLog(shiftWith([]), plan, gaps)).toEqual({
    stateLog: [],
    warnings: ['No transactions for shift #7'],
  });
});

test('the last load of asphalt takes half a round and twice its handling', () => {
  expect(estimateShiftEnd(shiftWith(['08:20', '07:10']), plan)).toMatchObject({
    timeForAsphaltTrip: 51,
    lastMaterialTransactionAt: at('08:20'),
    endTime: at('10:00'),
  });
  expect(estimateShiftEnd(shiftWith(['08:20'], false), plan)?.timeForAsphaltTrip).toBe(0);
});

test("a shift's day is retraced from its tickets, and a failure to load them is reported", async () => {
  const { store, demo, errorReports } = await startServices();
  const row = demo.db.get('time-cards', 1).one('tender-job-schedule-shift');
  const shift = await store.find('tender-job-schedule-shift', row?.id ?? '');
  const retrace = () => spawn(shift, () => initializeTruckState(shift, plan, gaps));

  demo.faults.add({ path: /material-transactions/, status: 422, times: 1 });
  expect(await retrace()).toBeUndefined();
  expect(errorReports.reports.at(-1)?.message).toContain('initializeTruckState');

  const loadings = (await retrace())?.stateLog.filter(({ name }) => name === 'handle_load_at_material_site');
  expect(loadings?.length).toBeGreaterThan(1);
  expect(loadings).toHaveLength(shift.materialTransactions.length);
});

test('a truck that is still at work has waited until now, not until the end of its shift', async () => {
  const { store, demo, clock } = await startServices();
  const now = clock.now();
  const row = demo.db
    .all('tender-job-schedule-shifts')
    .find(
      (each) =>
        new Date(each.text('end-at')) > addMinutes(now, 60) &&
        each.many('material-transactions').length > 1 &&
        each.many('time-cards').length === 0,
    );
  const shift = await store.find('tender-job-schedule-shift', row?.id ?? '');

  const log = (await spawn(shift, () => initializeTruckState(shift, plan, gaps)))?.stateLog;
  expect(log?.at(-1)?.name).toBe('handle_load_at_job_site');
  expect(log?.at(-1)?.endAt.getTime()).toBeLessThanOrEqual(clock.now().getTime());
});

test('a ticket that was voided or invalidated is no trip', async () => {
  const { store, demo } = await startServices();
  const row = demo.db.get('time-cards', 1).one('tender-job-schedule-shift');
  const [voided, invalidated, ...counted] = row?.many('material-transactions') ?? [];
  voided?.set({ 'is-voided': true });
  invalidated?.set({ status: 'invalidated' });
  const shift = await store.find('tender-job-schedule-shift', row?.id ?? '');

  const log = (await spawn(shift, () => initializeTruckState(shift, plan, gaps)))?.stateLog;
  expect(log?.filter(({ name }) => name === 'handle_load_at_material_site')).toHaveLength(counted.length);
});
