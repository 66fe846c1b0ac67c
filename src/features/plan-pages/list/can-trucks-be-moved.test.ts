import { LocalSettings } from '@platform/storage/local-settings';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { canTrucksBeMoved, PREVENT_TRUCK_MOVES } from './can-trucks-be-moved';

test('trucks move on one recent day only, unless that is switched off', async () => {
  const { app, demo } = await startSession();
  const { calendar } = demo.db;
  const isOffered = (days: { startOn: string; endOn?: string; search?: Record<string, string> }) =>
    canTrucksBeMoved(
      app,
      {
        organizationModelName: 'broker',
        organizationId: '1',
        endOn: undefined,
        search: undefined,
        isSearchingAllDays: false,
        ...days,
      },
      { isManagingQualityControlRequirements: false },
    );
  const [today, yesterday, before] = [0, -1, -2].map((day) => calendar.day(day));

  expect([today, yesterday, before].map((startOn = '') => isOffered({ startOn }))).toEqual([
    true,
    true,
    false,
  ]);
  expect(isOffered({ startOn: yesterday ?? '', endOn: today })).toBe(false);
  expect(isOffered({ startOn: today ?? '', search: { q: 'elm' } })).toBe(false);

  app.use(LocalSettings).toggleSetting(null, PREVENT_TRUCK_MOVES);
  expect(isOffered({ startOn: today ?? '' })).toBe(false);
});
