import type { Row } from '@demo/database/row';
import { seed, type SeedTools } from '@demo/engine/seed';
import { driversOf } from '../people/members';
import { peopleSeed } from '../people/people.seed';
import { trailerClassificationsSeed } from '../units/trailer-classifications.seed';
import { TRACTOR_COLORS } from './vehicles';

export function addTrailer(trucker: Row, classification: Row | undefined, tractor?: Row): Row {
  const abbreviation = classification?.text('abbreviation');

  return trucker.db.add('trailers', {
    trucker,
    tractor,
    number: String(Number(trucker.id) * 1000 + trucker.many('trailers').length + 1),
    'trailer-classification': classification,
    'capacity-lbs': classification?.get('capacity-lbs'),
    kind: abbreviation === 'lowboy' || abbreviation === 'live_bottom' ? abbreviation : 'dump',
    composition: abbreviation === 'end_dump' ? 'aluminum' : 'steel',
    'tarp-kind': abbreviation === 'lowboy' ? 'none' : 'electric',
  });
}

export function addTractor(trucker: Row, random: SeedTools['random']): Row {
  const { calendar } = trucker.db;

  return trucker.db.add('tractors', {
    trucker,
    number: String(Number(trucker.id) * 100 + trucker.many('tractors').length + 1),
    'plate-number': `P${random.integer(100_000, 999_999)}`,
    'plate-jurisdiction-code': 'IL',
    'truck-model-year': Number(calendar.today.slice(0, 4)) - random.integer(0, 12),
    'color-name': random.pick(TRACTOR_COLORS),
    apportioned: random.chance(0.3),
  });
}

/** A tractor and a trailer for each driver, in the drivers' order. */
export const vehiclesSeed = seed(
  'vehicles',
  [peopleSeed, trailerClassificationsSeed],
  ({ db, calendar, random }) => {
    const [lowboy] = db.where('trailer-classifications', { abbreviation: 'lowboy' });
    const haulers = db.all('trailer-classifications').filter((classification) => classification !== lowboy);

    for (const trucker of db.all('truckers')) {
      for (const index of driversOf(trucker).keys()) {
        const tractor = addTractor(trucker, random);

        addTrailer(trucker, haulers[index % haulers.length], tractor);
      }

      trucker.set({ 'default-trailer': trucker.many('trailers')[0] });
    }

    db.add('resource-unavailabilities', {
      resource: addTrailer(db.get('truckers', 1), lowboy),
      description: 'Annual inspection',
      'start-at': calendar.at(2, '08:00'),
      'end-at': calendar.at(2, '15:00'),
      'created-by': db.get('truckers', 1).one('default-operations-contact'),
    });
  },
);
