import { AppContext } from '@core/services/use-service';
import type { MapCanvas } from '@platform/maps/map-canvas';
import { Maps } from '@platform/maps/maps';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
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

test('a map that shows an area stays there while the area is the same, although its centre and zoom change', async () => {
  const { app } = platformApp();
  const onLoad = vi.fn<(map: MapCanvas) => void>();
  const bounds = { north: 42, south: 41, east: -87, west: -88 };
  const view = (lat: number, zoom: number) => (
    <AppContext value={app}>
      <MapView label="Sites" center={{ lat, lng: -87.5 }} zoom={zoom} bounds={bounds} onLoad={onLoad} />
    </AppContext>
  );

  const { rerender } = render(view(41.5, 4));
  await waitFor(() => expect(onLoad).toHaveBeenCalled());
  const [map] = onLoad.mock.lastCall as [MapCanvas];
  const moves = [vi.spyOn(map, 'setCenter'), vi.spyOn(map, 'setZoom')];
  rerender(view(41.6, 11));

  for (const move of moves) expect(move).not.toHaveBeenCalled();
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

test('a double click zooms the map and moves no pin, and a single click moves it', async () => {
  const { app } = platformApp();
  const onClick = vi.fn();
  const { container } = render(
    <AppContext value={app}>
      <MapView label="Sites" center={{ lat: 41, lng: -87 }} onClick={onClick} />
    </AppContext>,
  );
  await screen.findByRole('button', { name: 'Zoom in' });
  const ground = container.querySelector('.leaflet-container') as HTMLElement;

  for (const press of [fireEvent.click, fireEvent.click, fireEvent.dblClick]) press(ground);
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(onClick).not.toHaveBeenCalled();

  fireEvent.click(ground);
  await waitFor(() => expect(onClick).toHaveBeenCalledOnce());
});
