import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { seed } from '@demo/engine/seed';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { equipmentSeed } from './equipment.seed';

/** Updates the one estimate of where a piece of equipment is, from its newest report. */
function updateEstimate(event: Row): void {
  const equipment = event.one('equipment');
  const [estimate] = event.db.where('equipment-location-estimates', { equipment });

  (estimate ?? event.db.add('equipment-location-estimates', { equipment })).set({
    'last-known-latitude': event.get('event-latitude'),
    'last-known-longitude': event.get('event-longitude'),
  });
}

export const equipmentLocationEvents = resource('equipment-location-events', {
  required: ['equipment', 'provenance', 'event-latitude', 'event-longitude'],
  onCreate: updateEstimate,
});

const MILES_PER_DEGREE = 69;

export const movementLocations = resource('equipment-movement-requirement-locations', {
  required: ['name', 'latitude', 'longitude', 'broker'],
  filters: {
    near: (location, { text }) => {
      const [latitude = 0, longitude = 0, miles = 0] = text.split('|').map(Number);
      const degrees = Math.hypot(
        Number(location.get('latitude')) - latitude,
        Number(location.get('longitude')) - longitude,
      );

      return degrees * MILES_PER_DEGREE <= miles;
    },
    'used-after': (location, { text }) =>
      ['origin', 'destination']
        .flatMap((end) => location.many(`${end}-equipment-movement-requirements`))
        .some((move) => Date.parse(move.text('destination-at-max')) > Date.parse(text)),
  },
});

/** The first customer's idle machines were seen around the yard last night. */
export const whereaboutsSeed = seed(
  'equipment-whereabouts',
  [equipmentSeed, livePlanSeed],
  ({ db, calendar }) => {
    for (const [index, equipment] of db.where('equipments', { organization: 'Customer|1' }).entries()) {
      if (db.where('equipment-location-estimates', { equipment }).length > 0) continue;

      updateEstimate(
        db.add('equipment-location-events', {
          equipment,
          provenance: 'map',
          'event-at': calendar.at(-1, '23:30'),
          'event-latitude': (41.8931 + index * 0.0002).toFixed(4),
          'event-longitude': '-88.2794',
        }),
      );
    }
  },
);
