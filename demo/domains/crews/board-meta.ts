import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const countsOf = (requirements: readonly Row[]) => ({
  assigned: requirements.filter((requirement) => requirement.one('resource')).length,
  total: requirements.length,
});

export const crewCountsOfPlans = resource('job-production-plans', {
  meta: {
    crew_requirement_counts: (plan) => ({
      labor: countsOf(plan.many('labor-requirements')),
      equipment: countsOf(plan.many('equipment-requirements')),
    }),
  },
});
