import { AppContext } from '@core/services/use-service';
import { Maps } from '@platform/maps/maps';
import { fireEvent, render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { platformApp } from '@testing/platform-app';
import { StrictMode } from 'react';
import { expect, test, vi } from 'vitest';
import { MapMarker } from './map-marker';
import { MapView } from './map-view';

test('a map that fails to load can be tried again, and then stays where the user left it', async () => {
  const { app } = platformApp();
  const createMap = vi.spyOn(app.use(Maps), 'createMap').mockRejectedValue(new Error('Offline'));
  const onLoad = vi.fn();
  const view = (title: string) => (
    <StrictMode>
      <AppContext value={app}>
        <MapView label="Sites" center={{ lat: 41, lng: -87 }} zoom={12} onLoad={onLoad}>
          <MapMarker position={{ lat: 41, lng: -87 }} title={title} />
        </MapView>
      </AppContext>
    </StrictMode>
  );

  const { rerender } = render(view('Plant'));
  const retry = await screen.findByRole('button', { name: 'Try Again' });
  createMap.mockRestore();
  await userEvent.click(retry);
  const marker = await screen.findByTitle('Plant');

  await userEvent.click(screen.getByRole('button', { name: 'Zoom in' }));
  rerender(view('Quarry'));

  expect(screen.getByTitle('Quarry')).toBe(marker);
  expect(onLoad.mock.calls).toMatchObject([[{ zoom: 13 }]]);
});

test('the makers of the tiles are named once a tile has arrived, so without a connection the ground stays plain', async () => {
  const maps = { tileUrl: 'https://tiles.test/{z}/{x}/{y}.png', tileAttribution: '© Cartographers' };
  const { app } = platformApp({ configuration: { maps } });
  const { container } = render(
    <AppContext value={app}>
      <MapView label="Sites" />
    </AppContext>,
  );
  await screen.findByRole('button', { name: 'Zoom in' });
  const tile = container.querySelector('img') as HTMLImageElement;

  fireEvent.error(tile);
  expect(screen.queryByText('© Cartographers')).toBeNull();

  fireEvent.load(tile);
  await screen.findByText('© Cartographers');
});
