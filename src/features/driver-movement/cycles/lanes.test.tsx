import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { workingShiftsOf } from '@demo/domains/truck-movements/observations';
import { addMinutes } from '@lib/dates/instant';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { segment, START } from '../tracks/track.fixture';
import { constructCyclesFromMovementFragments, type CycleSite } from './construct-cycles';
import {
  averageDrive,
  filterCycles,
  getSpeedInMilesPerHour,
  lanesOf,
  waitingAtSiteCycleSegments,
} from './lanes';

const PLANT = { id: '3', modelName: 'report.material-site', name: 'Plant' };
const JOB = { id: '3', modelName: 'report.job-site', name: 'Job' };

function ticketAt(minutes: number, origin: CycleSite = PLANT, destination: CycleSite = JOB) {
  const tenderJobScheduleShift = { id: '7', driver: null, trucker: null };

  return {
    id: String(minutes),
    transactionAt: addMinutes(START, minutes),
    materialType: null,
    trip: { origin, destination, tenderJobScheduleShift },
  };
}

const FRAGMENTS = [
  [
    segment(0, 10, 'MaterialSite'),
    segment(10, 17.7, 'driving', 3000),
    segment(17.7, 30, 'JobSite'),
    segment(30, 40, 'driving', 3200),
    segment(40, 53.4, 'MaterialSite'),
    segment(54, 63, 'driving', 5000),
    segment(63, 66, 'stopped'),
    segment(66, 68, 'driving', 1000),
    segment(68, 80, 'JobSite'),
    segment(80, 90, 'driving', 3200),
    segment(90, 100, 'MaterialSite'),
    segment(100, 102, 'driving', 500),
  ],
  [segment(108, 110, 'driving', 500), segment(110, 120, 'JobSite')],
];

const cyclesOf = (tickets: ReturnType<typeof ticketAt>[]) =>
  constructCyclesFromMovementFragments({}, tickets, {
    segmentMovementFragments: FRAGMENTS.map((segments) => ({ shift_id: 7, segments })),
  });

test('a cycle is valid only when it was recorded all the way, and for the first ticket of its load', () => {
  const cycles = cyclesOf([9, 9.5, 55, 99, 400].map((minutes) => ticketAt(minutes)));
  const valid = cycles.filter(({ isValid }) => isValid);

  expect(cycles.map(({ isValid }) => isValid)).toEqual([true, false, true, false, false]);
  expect(averageDrive(valid, 'loadedDriveSegments')).toEqual({ meters: 4500, minutes: 9 });
  expect(averageDrive(valid, 'unloadedDriveSegments')).toEqual({ meters: 3200, minutes: 10 });
  expect(getSpeedInMilesPerHour({ meters: 16_093.4, minutes: 15 })).toBeCloseTo(40);
});

test('the mean wait counts a cycle without minutes, and the median does not', () => {
  const waiting = waitingAtSiteCycleSegments(PLANT, cyclesOf([ticketAt(9), ticketAt(55), ticketAt(400)]));

  expect(waiting.minutesMean).toBeCloseTo(7.8);
  expect(waiting.minutesMedian).toBe(11.5);
});

test('job site 3 is not material site 3', () => {
  const otherJob = { ...JOB, id: '4' };
  const cycles = cyclesOf([
    ticketAt(9),
    ticketAt(25, JOB, PLANT),
    ticketAt(55),
    ticketAt(99, PLANT, otherJob),
  ]);

  expect(lanesOf(cycles).map(({ label, cycles: own }) => [label, own.length])).toEqual([
    ['Plant to Job', 2],
    ['Job to Plant', 1],
    ['Plant to Job', 1],
  ]);
  expect(filterCycles(cycles, { jobSite: '3' })).toHaveLength(3);
  expect(filterCycles(cycles, { materialSite: '4' })).toHaveLength(0);
});

test('a planner drills into a lane, down to the loads that count', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const plan = livePlanOf(demo.db);
  const [first, second] = workingShiftsOf(plan)[0]?.many('material-transactions') ?? [];
  second?.set({ 'is-voided': true });
  const day = plan.text('start-on');
  const shift = first?.one('tender-job-schedule-shift');

  await visit(`/browse/branches/1/monitor/driver-movement-report?startOn=${day}&endOn=${day}&jobSite=3`);
  const lanes = within(await screen.findByRole('table', { name: 'Lanes' }));

  for (const name of [
    `${first?.one('material-site')?.text('name')} to ${plan.one('job-site')?.text('name')}`,
    'Wed, Jun 10',
    first?.one('material-type')?.text('display-name'),
    shift?.one('accepted-trucker')?.text('company-name'),
    shift?.one('seller-operations-contact')?.text('name'),
  ])
    await user.click(lanes.getByRole('button', { name }));

  expect(lanes.getByText(first?.text('ticket-number') ?? '')).toBeTruthy();
  expect(lanes.queryByText(second?.text('ticket-number') ?? '')).toBeNull();
});
