import { seed } from '@demo/engine/seed';
import { crewRequirementsSeed } from '../crews/crew-requirements.seed';
import { addMove, addTrip } from './add-trip';

const MOVE_COUNT = 4;

/** Tomorrow's heavy machines wait in the yard for a lowboy; the first of them has its trip. */
export const movesSeed = seed('equipment-moves', [crewRequirementsSeed], ({ db, calendar }) => {
  const needs = db
    .where('job-production-plans', { 'start-on': calendar.day(1), status: 'approved', customer: 1 })
    .flatMap((plan) => plan.many('equipment-requirements'))
    .filter((need) => need.one('resource') && need.text('calculated-mobilization-method') === 'lowboy');

  const [first] = needs.slice(0, MOVE_COUNT).map((need) => addMove(need, calendar.at(1, '04:00')));
  if (first) addTrip([first]);
});
