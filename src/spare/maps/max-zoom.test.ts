import { settled } from '@core/tasks/waits';
import { Maps } from '@platform/maps/maps';
import { platformApp } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { MaxZoom } from './max-zoom';

test('only the last of several points that follow one another at once is looked up', async () => {
  const { app } = platformApp();
  const lookUp = vi.spyOn(app.use(Maps), 'getMaxZoom').mockResolvedValue(21);
  const { getMaxZoomLevelTask } = app.use(MaxZoom);

  const first = settled(getMaxZoomLevelTask.perform({ lat: 41, lng: -87 }));
  const last = getMaxZoomLevelTask.perform({ lat: 42, lng: -88 });

  expect([(await first).state, await last]).toEqual(['cancelled', 21]);
  expect(lookUp).toHaveBeenCalledExactlyOnceWith({ lat: 42, lng: -88 });
});
