import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { workingShiftsOf } from '@demo/domains/truck-movements/observations';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { List } from '@ui/lists/list';
import { observer } from 'mobx-react-lite';
import { expect, test, vi } from 'vitest';
import { DriverMovementChart } from '../chart/driver-movement-chart';
import { DriverDayMovement } from './driver-day-movement';
import { DriverMovementFetcher } from './driver-movement-fetcher';
import { LocationEstimateOption } from './location-estimate-option';
import { trackOf } from './track';
import { useDriverMovement } from './use-driver-movement';

const PATH = '/v1/job-production-plan-driver-movements';

const idsOf = (shift: Row | undefined) => ({
  shiftId: shift?.id ?? '',
  planId: shift?.one('job-schedule-shift.job-production-plan')?.id,
  driverId: shift?.one('seller-operations-contact')?.id,
});

async function start() {
  const session = await startPiece({ as: 'planner' });
  const { demo, app } = session;
  const fetcher = app.use(DriverMovementFetcher);
  const old = demo.db.all('time-cards').find((card) => card.text('end-at') < demo.db.calendar.at(-2));

  return {
    ...session,
    fetcher,
    fetch: fetcher.fetchTask.perform,
    live: idsOf(workingShiftsOf(livePlanOf(demo.db))[0]),
    past: idsOf(old?.one('tender-job-schedule-shift')),
    posts: () => demo.requests.filter(({ address }) => address.startsWith(PATH)),
  };
}

test('a recent movement is returned at once and refreshed in place; a failed refresh changes nothing', async () => {
  const { fetch, live, posts, demo, store, clock, networkIdle } = await start();
  const movement = await fetch({ ...live, include: ['job-site', 'time-card'] });
  const before = movement?.maxEventAt;
  expect(new URL(posts()[0]?.address ?? '', 'http://x').searchParams.get('include')).toBe(
    'material-sites,job-site,parking-sites,job-production-plan-locations,tender-job-schedule-shift,tender-job-schedule-shift.incidents,time-card',
  );

  clock.advance(5 * 60_000);
  demo.faults.add({ method: 'POST', path: PATH, status: 500, times: 1 });
  expect(await fetch(live)).toBe(movement);
  await networkIdle();
  expect(movement?.maxEventAt).toEqual(before);

  await fetch(live);
  await waitFor(() => expect(Number(movement?.maxEventAt)).toBeGreaterThan(Number(before)));
  expect(store.peekAll('job-production-plan-driver-movement')).toHaveLength(1);
});

test('an old movement is final unless forced, and a blank id asks nothing', async () => {
  const { fetch, past, posts, networkIdle } = await start();

  expect(await fetch({ ...past, shiftId: '' })).toBeUndefined();
  await fetch(past);
  await fetch(past);
  await networkIdle();
  expect(posts()).toHaveLength(1);

  await fetch({ ...past, forceReload: true });
  await networkIdle();
  expect(posts()).toHaveLength(2);
});

test('a track that was loaded during the shift is completed days later, and is then final', async () => {
  const { fetch, live, posts, clock, networkIdle } = await start();
  const movement = await fetch(live);
  const before = movement?.maxEventAt;

  clock.advance(48 * 3_600_000);
  await fetch(live);
  await waitFor(() => expect(movement?.maxEventAt).not.toEqual(before));
  await fetch(live);
  await networkIdle();
  expect(posts()).toHaveLength(2);
});

test("a view asks anew for an empty track, and never shows a former driver's", async () => {
  const { fetch, past, posts, demo, show } = await start();
  const planned = demo.db
    .all('tender-job-schedule-shifts')
    .find(
      (shift) => shift.text('start-at') > demo.db.calendar.at(1) && shift.one('seller-operations-contact'),
    );
  const other = demo.db.all('users').find(({ id }) => id !== past.driverId)?.id ?? '';
  const Track = observer(function Track(props: typeof past) {
    const { value, isLoading } = useDriverMovement(props);
    return isLoading ? 'Loading' : `Driver ${value?.driverId}`;
  });

  await fetch(idsOf(planned));
  const { rerender } = show(<Track {...idsOf(planned)} />);
  await waitFor(() => expect(posts()).toHaveLength(2));

  rerender(<Track {...past} driverId={other} />);
  await screen.findByText(`Driver ${other}`);
  rerender(<Track {...past} />);
  expect(screen.getByText('Loading')).toBeVisible();
  expect(await screen.findByText(`Driver ${past.driverId}`)).toBeVisible();
});

test('a driver day joins its shifts in order of time, measured from the first job site', async () => {
  const { fetcher, live, past, show } = await start();
  const day = await spawn(fetcher, () =>
    DriverDayMovement.load(fetcher, live.driverId, [live.shiftId, past.shiftId], [live.planId, past.planId]),
  );
  const times = trackOf(day).samples.map(({ at }) => Number(at));
  const lastStayAtJob = trackOf(day).stretches.findLast(({ model_name }) => model_name === 'JobSite');

  expect(day.jobProductionPlans.map(({ id }) => id)).toEqual([past.planId, live.planId]);
  expect(times).toEqual(times.toSorted((a, b) => a - b));
  expect(trackOf(day).samples.find(({ at }) => at >= (lastStayAtJob?.startAt ?? at))?.miles).toBeGreaterThan(
    1,
  );

  show(<DriverMovementChart movement={day} isReadOnly />);
  expect(await screen.findAllByRole('button', { name: /^Ticket / })).not.toHaveLength(0);
  expect(screen.queryByRole('button', { name: 'Add Location' })).toBeNull();
});

test("what is recorded for a range of a driver's day belongs to the job at that time", async () => {
  const { fetcher, live, past, show, user, demo } = await start();
  const day = await spawn(fetcher, () =>
    DriverDayMovement.load(fetcher, live.driverId, [live.shiftId, past.shiftId], [live.planId, past.planId]),
  );
  show(<DriverMovementChart movement={day} />);

  for (const [key, plan] of [
    ['Home', past],
    ['End', live],
  ] as const) {
    const time = await screen.findByRole('slider', { name: 'Time' });
    fireEvent.keyDown(time, { key });
    fireEvent.keyDown(time, { key: key === 'Home' ? 'ArrowRight' : 'ArrowLeft', shiftKey: true });

    await user.click(await screen.findByRole('button', { name: /^Add Job Site Time/ }));
    await user.click(await screen.findByRole('button', { name: 'Create' }));
    await waitFor(() =>
      expect(demo.db.all('job-site-times').at(-1)?.one('job-production-plan')?.id).toBe(plan.planId),
    );
  }
});

test("a live driver's position is fresh, and its row picks the driver", async () => {
  const { store, live, show, user } = await start();
  const [estimate] = await store.query('user-location-estimate', { filter: { user: live.driverId } });
  const select = vi.fn<(id: unknown) => void>();
  if (!estimate) throw new Error('The driver has no position');

  show(
    <List>
      <LocationEstimateOption
        userLocationEstimate={estimate}
        driverName="Dale"
        selectSelectedDriverId={select}
      />
    </List>,
  );
  await user.click(screen.getByRole('button', { name: /Dale/ }));

  expect(estimate.isLive).toBe(true);
  expect(select).toHaveBeenCalledWith(live.driverId);
});
