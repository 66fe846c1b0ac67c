import { timeOf } from '@lib/dates/time-of-day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { startServices } from '@testing/start-services';
import { CHICAGO, DENVER } from '@testing/zones';
import { expect, test } from 'vitest';

const timeZoneId = CHICAGO;

test.each(['2025-06-11', '2025-03-09', '2025-11-02'])(
  'times of day are those on the clock on %s',
  async (day) => {
    const { store } = await startServices({ now: new Date(`${day}T18:00Z`) });
    const scope = store.create('shift-scope', { timeZoneId, minuteMax: 1439 });

    scope.minuteMinTime = new Date('2025-06-11T06:45:30-05:00');

    expect(scope.minuteMin).toBe(405);
    expect(
      [scope.minuteMinTime, scope.minuteMaxTime].map((time) => time && timeOf(time, timeZoneId)),
    ).toEqual(['06:45', '23:59']);
  },
);

test('new times are in the zone of their customer, and those that were stored without a zone keep the default one', async () => {
  const { app, store } = await startServices();
  const page = app.use(NavHierarchy);
  page.trucker = store.create('trucker', { defaultTimeZoneId: DENVER });
  const ofTrucker = store.create('shift-scope').zone;
  page.customer = await store.find('customer', '3');
  const old = store.create('shift-scope', { minuteMin: 19 * 60 });

  expect([ofTrucker, store.create('shift-scope').zone, old.zone]).toEqual([CHICAGO, DENVER, CHICAGO]);
  expect(old.minuteMinTime && timeOf(old.minuteMinTime, CHICAGO)).toBe('19:00');
});

test('distances are kept in meters, and an address needs its radius', async () => {
  const { store } = await startServices();
  const scope = store.create('shift-scope', {
    startSiteAddress: '1 Main St',
    startSiteAddressNonProximityMeters: 4000,
  });
  expect(scope.isStartSiteValid).toBe(false);

  scope.startSiteAddressProximityMiles = '2.5';
  expect(scope.startSiteAddressProximityMeters).toBeCloseTo(4023.35);
  expect([
    scope.startSiteAddressProximityMiles,
    scope.startSiteAddressNonProximityMiles,
    scope.isStartSiteValid,
  ]).toEqual(['2.50', 2, true]);

  scope.startSiteAddressProximityMiles = '';
  expect(scope.startSiteAddressProximityMeters).toBeNull();
});

test('lists the criteria that are set, in display order', async () => {
  const { store } = await startServices();
  const scope = store.create('shift-scope', {
    trailerClassificationIds: ['2'],
    jobNumber: '24-117',
    loadedMilesMin: 0,
    minuteMax: 600,
  });

  expect(scope.shiftScopeAttributes).toEqual(['minuteMax', 'jobNumber', 'trailerClassifications']);
  expect((await scope.trailerClassifications.wait())?.map(({ name }) => name)).toEqual(['Tri-Axle']);
});
