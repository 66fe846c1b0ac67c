import { seed } from '@demo/engine/seed';
import { tripsSeed } from '../equipment-moves/trips.seed';
import { shiftRigsSeed } from './shift-rigs.seed';

/** When each trailer joined its fleet: most of them weeks ago, a few in the past week. */
export const fleetAgeSeed = seed('fleet-age', [shiftRigsSeed, tripsSeed], ({ db, calendar }) => {
  for (const trailer of db.all('trailers')) {
    trailer.set({ 'created-at': calendar.at(-((Number(trailer.id) * 13) % 90) - 1, '08:00') });
  }
});
