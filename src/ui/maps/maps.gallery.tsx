import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import { boundsOf, type LatLng } from '@platform/maps/geometry';
import { provideStandIns } from '@platform/provide-stand-ins';
import { useState } from 'react';
import { Btn } from '../buttons/btn';
import { Specimen } from '../gallery/specimen';
import { Icon } from '../icons/icon';
import { MapLine } from './map-line';
import { MapMarker } from './map-marker';
import { MapPin } from './map-pin';
import { MapView } from './map-view';

const PLANT = { lat: 41.79, lng: -87.86 };
const JOB_SITE = { lat: 41.88, lng: -87.66 };
const HAUL = [PLANT, { lat: 41.81, lng: -87.78 }, { lat: 41.87, lng: -87.75 }, JOB_SITE];

const FLEET = Array.from({ length: 1000 }, (_, index) => ({
  lat: 41.6 + (index % 25) * 0.02,
  lng: -88.4 + Math.floor(index / 25) * 0.02,
}));

export function MapsGallery() {
  const [app] = useState(() => {
    const offline = new App();
    provideStandIns(offline);
    return offline;
  });

  return (
    <AppContext value={app}>
      <Haul />
      <Fleet />
    </AppContext>
  );
}

function Haul() {
  const [jobSite, setJobSite] = useState(JOB_SITE);
  const [plantClicks, setPlantClicks] = useState(0);

  return (
    <Specimen title="A haul: drag the job site, or click where it should be" layout="stack">
      <MapView label="Haul" bounds={boundsOf(HAUL)} onClick={setJobSite} className="rounded-control border">
        <MapLine path={HAUL} />
        <MapMarker position={PLANT} title="Plant" onClick={() => setPlantClicks(plantClicks + 1)}>
          <MapPin className="text-danger">
            <Icon name="truck" />
          </MapPin>
        </MapMarker>
        <MapMarker position={jobSite} title="Job site" onDragEnd={setJobSite} />
      </MapView>
      <output>
        Job site at {jobSite.lat.toFixed(2)}, {jobSite.lng.toFixed(2)}. Plant clicks: {plantClicks}.
      </output>
    </Specimen>
  );
}

function Fleet() {
  const [trucks, setTrucks] = useState<LatLng[]>([]);
  const moveOne = () =>
    setTrucks(trucks.map((at, index) => (index === 0 ? { ...at, lat: at.lat - 0.02 } : at)));

  return (
    <Specimen title="A large fleet" layout="stack">
      <div className="flex gap-2">
        <Btn onClick={() => setTrucks(FLEET)}>Show 1,000 Trucks</Btn>
        <Btn onClick={moveOne}>Move One</Btn>
      </div>
      <MapView label="Fleet" bounds={boundsOf(FLEET)} className="rounded-control border">
        {trucks.map((position, index) => (
          <MapMarker key={index} position={position} title={`Truck ${index + 1}`}>
            <div className="size-1.5 rounded-full bg-accent" />
          </MapMarker>
        ))}
      </MapView>
    </Specimen>
  );
}
