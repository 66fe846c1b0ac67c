import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { clashOf } from './crew-requirements';

function isAwayDuring(requirement: Row, candidate: Row): boolean {
  const at = (row: Row, key: string) => Date.parse(row.text(key));
  const subject = candidate.is('laborers') ? candidate.one('user') : candidate;

  return requirement.db
    .where('resource-unavailabilities', { resource: subject })
    .some(
      (period) =>
        at(period, 'start-at') < at(requirement, 'end-at-effective') &&
        at(requirement, 'start-at-effective') < at(period, 'end-at'),
    );
}

/** The active people or machines of its classification, of the customer or its branch, that are free at the time. */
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
        !clashOf(requirement, candidate) &&
        !isAwayDuring(requirement, candidate),
    );
}

export const assignmentCandidates = resource('crew-requirements', {
  meta: { assignment_candidates: (requirement) => candidatesOf(requirement).map(({ id }) => Number(id)) },
});
