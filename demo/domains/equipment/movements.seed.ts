import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { crewRequirementsSeed } from '../crews/crew-requirements.seed';

const MOVE_COUNT = 4;

/** Tomorrow's heavy machines wait in the yard for a lowboy; the first of them has its trip. */
export const movementsSeed = seed('equipment-movements', [crewRequirementsSeed], ({ db, calendar }) => {
  const placeOf = (name: string, latitude: string, longitude: string): Row =>
    db.where('equipment-movement-requirement-locations', { name })[0] ??
    db.add('equipment-movement-requirement-locations', { name, latitude, longitude, broker: 1 });

  const yard = placeOf('Main Yard', '41.8931', '-88.2794');

  const needs = db
    .where('job-production-plans', { 'start-on': calendar.day(1), status: 'approved', customer: 1 })
    .flatMap((plan) => plan.many('equipment-requirements'))
    .filter((need) => need.one('resource') && need.text('calculated-mobilization-method') === 'lowboy');

  for (const [index, need] of needs.slice(0, MOVE_COUNT).entries()) {
    const plan = need.one('job-production-plan');
    need.set({ 'requires-inbound-movement': true });

    const requirement = db.add('equipment-movement-requirements', {
      broker: 1,
      equipment: need.one('resource'),
      'inbound-requirement': need,
      origin: yard,
      destination: placeOf(
        plan?.text('job-name') ?? '',
        need.text('inbound-latitude'),
        need.text('inbound-longitude'),
      ),
      'origin-at-min': calendar.at(1, '04:00'),
      'destination-at-max': need.get('start-at-effective'),
    });
    if (index > 0) continue;

    const trip = db.add('equipment-movement-trips', { broker: 1, 'job-number': plan?.get('job-number') });

    for (const [position, kind] of ['origin', 'destination'].entries()) {
      const stop = db.add('equipment-movement-stops', {
        trip,
        location: requirement.one(kind),
        'sequence-index': position,
      });
      db.add('equipment-movement-stop-requirements', { stop, requirement, kind });
    }
  }
});
