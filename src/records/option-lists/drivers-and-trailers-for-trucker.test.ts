import { driversOf } from '@demo/domains/people/members';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { DriversAndTrailersForTrucker } from './drivers-and-trailers-for-trucker';

test("a trucker's drivers come with the trailers that they have pulled", async () => {
  const { app, demo } = await startSession();
  const lists = app.use(DriversAndTrailersForTrucker);

  const drivers = await lists.driversForTrucker('1').load();
  const trailers = await lists.trailersForTrucker('1').load();
  const previous = drivers.flatMap(({ meta }) => meta.trailer_coassignment_statistics?.previous?.id ?? []);

  expect(drivers.map(({ id }) => id)).toEqual(
    expect.arrayContaining(driversOf(demo.db.get('truckers', 1)).map(({ id }) => id)),
  );
  expect(trailers.map(({ id }) => id)).toContain(String(previous[0]));
});
