import { lightCopies } from '@data/records/record';

/** Exports with the plans that they have. */
export const PlainCopies = lightCopies('exported-plans', {
  'project-actuals-export': ['status', 'jobProductionPlans'],
  'job-production-plan': [],
});
