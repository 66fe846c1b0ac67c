import { PLATFORM_ZONE } from '@lib/dates/zone';
import { Card } from '@ui/cards/card';
import { Specimen } from '@ui/gallery/specimen';
import { ShiftWeather } from './shift-weather';

const NOW = new Date();

export function WeatherGallery() {
  return (
    <Specimen title="The weather at a shift's site" layout="stack">
      <Card title="Job site">
        <ShiftWeather
          site={{ addressLatitude: 41.76, addressLongitude: -88.32 }}
          startAt={NOW}
          timeZoneId={PLATFORM_ZONE}
        />
      </Card>
    </Specimen>
  );
}
