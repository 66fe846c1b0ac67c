import { seed } from '@demo/engine/seed';
import { qualificationsSeed } from '../people/qualifications.seed';
import { vehiclesSeed } from '../vehicles/vehicles.seed';

/** Two of the first certified trucker's trailers are leased, and count for less. */
export const multipliersSeed = seed('multipliers', [qualificationsSeed, vehiclesSeed], ({ db }) => {
  const certification = db.get('developer-trucker-certifications', 1);

  for (const trailer of certification.many('trucker.trailers').slice(0, 2)) {
    db.add('developer-trucker-certification-multipliers', {
      'developer-trucker-certification': certification,
      trailer,
      multiplier: 0.5,
    });
  }
});
