import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import type { Point } from '@platform/maps/geometry';
import { provideStandIns } from '@platform/provide-stand-ins';
import { Specimen } from '@ui/gallery/specimen';
import { useState } from 'react';
import { AddressPicker } from './address-picker';
import { CoordinatesMap } from './coordinates-map';
import { NO_ADDRESS } from './picked-address';
import { ShowAddressMap } from './show-address-map';

const PLANT = {
  name: 'Plant 1',
  address: '9 Kiln Road',
  addressLatitude: '41.79',
  addressLongitude: '-87.86',
};

/** The gallery asks its own host for places. So the search finds some only if that host runs a server. */
export function AddressesGallery() {
  const [app] = useState(() => {
    const connected = new App();
    const { internet } = provideStandIns(connected, { configuration: { host: location.origin } });
    internet.respond = (address, init) => fetch(address, init);
    return connected;
  });
  const [address, setAddress] = useState(NO_ADDRESS);
  const [point, setPoint] = useState<Point | null>(null);

  return (
    <AppContext value={app}>
      <Specimen title="An address" layout="stack">
        <AddressPicker label="Address" value={address} onChange={setAddress} />
      </Specimen>

      <Specimen title="A position alone, and a saved address" layout="stack">
        <CoordinatesMap label="Staging area" value={point} onChange={setPoint} />
        <ShowAddressMap model={PLANT} />
      </Specimen>
    </AppContext>
  );
}
