import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { workingShiftsOf } from '@demo/domains/truck-movements/observations';
import { addMinutes } from '@lib/dates/instant';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { JOB_SITE, segment, siteAt, START, trackAlong } from '../tracks/track.fixture';
import { DriverMovementAnalysis } from './driver-movement-analysis';
import { haulOf, milesFromSiteAt, staysOf } from './ticket-haul';

const at = (minutes: number) => addMinutes(START, minutes);
const PLANT = siteAt(10);

// The truck starts at the job and is at the plant from minute 30 to 40. On the way back there is a gap in the recording, and a
// stop.
const track = trackAlong(
  [
    { 0: 0, 10: 0, 20: 5, 30: 10, 40: 10, 42: 9 },
    { 48: 6, 50: 5, 54: 5, 58: 2, 60: 0, 70: 0 },
  ],
  [[segment(30, 40, 'MaterialSite')], [segment(50, 54, 'stopped')]],
);
const stays = staysOf(track, { jobSite: JOB_SITE, materialSite: PLANT }, 20);

test('a load from the plant goes to the next stay at the job, with what happened on the way', () => {
  expect(haulOf(track, stays, at(39), false)).toMatchObject({
    origin: { startAt: at(30) },
    destination: { startAt: at(60) },
    actualTravelMinutes: 20,
    missingDrivingFragments: [{ startAt: at(42), endAt: at(48) }],
    midTripWaitingFragments: [{ startAt: at(50) }],
  });
});

test('a load from the job comes from the stay before the plant, and a stray ticket has no haul', () => {
  expect(haulOf(track, stays, at(5), true)).toMatchObject({
    origin: { endAt: at(10) },
    destination: { startAt: at(30) },
    missingDrivingFragments: [],
  });
  expect(haulOf(track, stays, at(65), false)).toMatchObject({
    origin: undefined,
    actualTravelMinutes: undefined,
  });
});

test.each([
  [42, 1],
  [53.5, 5],
  [45, null],
])('a ticket at minute %s was made %s miles from the plant', (minutes, miles) => {
  const measured = milesFromSiteAt(track, PLANT, at(minutes));

  expect(measured && Math.round(measured)).toBe(miles);
});

test('given an id, the analysis loads the ticket and its movement', async () => {
  const { demo, show } = await startPiece({ as: 'planner' });
  const withGap = workingShiftsOf(livePlanOf(demo.db)).find(({ id }) => Number(id) % 3 === 0);

  show(<DriverMovementAnalysis materialTransactionId={withGap?.many('material-transactions')[1]?.id} />);

  expect((await screen.findByText('Not recorded')).parentElement?.textContent).toContain('6min');
});
