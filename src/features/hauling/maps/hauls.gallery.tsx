import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import { provideStandIns } from '@platform/provide-stand-ins';
import { Specimen } from '@ui/gallery/specimen';
import { useState } from 'react';
import { DriverMarker } from './driver-marker';
import { RouteMap } from './route-map';
import { TimeMarker } from './time-marker';

const PLANT = {
  name: 'Plant 1',
  address: '9 Kiln Road',
  addressLatitude: '41.79',
  addressLongitude: '-87.86',
};
const JOB_SITE = { name: 'Elm Street', addressLatitude: '41.88', addressLongitude: '-87.66' };

const ON_THE_WAY = {
  userId: '1',
  lastKnownLatitude: '41.844',
  lastKnownLongitude: '-87.74',
  lastKnownLatencySeconds: 20,
  createdAt: new Date(),
};

/** The routes come from the gallery's own host, so there are none unless a server runs there. */
export function HaulsGallery() {
  const [app] = useState(() => {
    const connected = new App();
    const { internet } = provideStandIns(connected, { configuration: { host: location.origin } });
    internet.respond = (address, init) => fetch(address, init);
    return connected;
  });

  return (
    <AppContext value={app}>
      <Specimen title="A route between two sites" layout="stack">
        <RouteMap from={PLANT} to={JOB_SITE} className="rounded-control border">
          <TimeMarker position={{ lat: 41.817, lng: -87.8 }} time="9:42 AM" />
          <DriverMarker userLocationEstimate={ON_THE_WAY} driverName="Ana Ruiz" isLive />
        </RouteMap>
      </Specimen>
    </AppContext>
  );
}
