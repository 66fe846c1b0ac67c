import { screen, within } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { MapView } from '@ui/maps/map-view';
import { expect, test, vi } from 'vitest';
import { DriverMarker } from './driver-marker';
import { uniqueRoutes } from './planned-routes';
import { latencyOf } from './position-latency';
import { SiteMarker } from './site-marker';

const createdAt = new Date('2026-06-10T15:00:00Z');
const estimateOf = (userId: string) => ({
  userId,
  createdAt,
  lastKnownLatitude: '41.8',
  lastKnownLongitude: '-87.7',
  lastKnownLatencySeconds: 30,
});

test('a position grows older only while the map is live', () => {
  expect(latencyOf(estimateOf('1'), new Date('2026-06-10T15:01:30.900Z'))).toBe(120);
  expect(latencyOf(estimateOf('1'), null)).toBe(30);
});

test('a driver can be selected, which fades the others', async () => {
  const onSelectDriver = vi.fn();
  const { user } = renderKit(
    <MapView label="Drivers">
      <DriverMarker userLocationEstimate={estimateOf('1')} driverName="Ana Ruiz" selectedDriverId="1" />
      <DriverMarker
        userLocationEstimate={estimateOf('2')}
        driverName="Bo Lund"
        selectedDriverId="1"
        onSelectDriver={onSelectDriver}
      />
    </MapView>,
  );

  const other = await screen.findByTitle('Bo Lund');
  expect(other.textContent).toBe('BL30s');
  expect(other.querySelector('.opacity-40')).not.toBeNull();
  expect(screen.getByTitle('Ana Ruiz').querySelector('.opacity-40')).toBeNull();

  await user.click(other);
  expect(onSelectDriver.mock.calls).toEqual([['2']]);
});

test('a site tells its address and opens in the navigation app', async () => {
  const site = { name: 'Quarry', address: '1 Rock Road', addressLatitude: '41.8', addressLongitude: '-87.7' };
  const { user, page } = renderKit(
    <MapView label="Sites">
      <SiteMarker site={site} icon="material-site" />
    </MapView>,
  );

  await user.click(await screen.findByTitle('Quarry'));
  const tooltip = within(screen.getByRole('dialog', { name: 'Quarry' }));
  tooltip.getByText('1 Rock Road');
  await user.click(tooltip.getByRole('button', { name: 'Open in Map' }));

  expect(JSON.stringify(page.opened)).toContain('?q=41.8,-87.7');
});

test('a road that several segments share is drawn once, and one without a line not at all', () => {
  expect(
    uniqueRoutes([
      { selectedGoogleRoute: [{ overview_polyline: 'a' }, null] },
      { selectedGoogleRoute: [{ overview_polyline: 'a' }, { overview_polyline: 'b' }] },
      { selectedGoogleRoute: [{ overview_polyline: '' }] },
    ]),
  ).toEqual([
    { overview_polyline: 'a', source: 'to' },
    { overview_polyline: 'b', source: 'from' },
  ]);
});
