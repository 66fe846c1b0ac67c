import type { Row } from '@demo/database/row';
import { type Filter, resource } from '@demo/engine/resource';
import { bookingsOf, clashesOf, isAway, spanOf } from './availability';

/**
 * Returns the people or machines that could fill a requirement: active, of its classification, of its customer or branch, and free
 * at the time.
 */
function candidatesOf(requirement: Row): Row[] {
  const [type, key] = requirement.is('labor-requirements')
    ? ['laborers', 'labor-classification']
    : ['equipments', 'equipment-classification'];
  const customer = requirement.one('job-production-plan.customer');

  return requirement.db
    .where(type, { [key]: requirement.one('resource-classification') })
    .filter(
      (candidate) =>
        candidate.flag('is-active') &&
        [customer, customer?.one('broker')].includes(candidate.one('organization')) &&
        clashesOf(requirement, candidate).length === 0 &&
        !isAway(candidate, spanOf(requirement)),
    );
}

export const assignmentCandidates = resource('crew-requirements', {
  meta: { assignment_candidates: (requirement) => candidatesOf(requirement).map(({ id }) => Number(id)) },
  filters: { 'is-assignment-candidate-for': (requirement, { names }) => names(candidatesOf(requirement)) },
});

const availableBetween: Filter = (candidate, { text }) => {
  const [start = '', end = ''] = text.split('|');

  return bookingsOf(candidate, [start, end]).length === 0 && !isAway(candidate, [start, end]);
};

export const availableLaborers = resource('laborers', { filters: { 'available-between': availableBetween } });

export const availableEquipment = resource('equipments', {
  filters: { 'available-between': availableBetween },
});
