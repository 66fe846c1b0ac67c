import { resource } from '@demo/engine/resource';

/** Aggregate is ordered by the cubic yard. */
export const volumetricPlans = resource('job-production-plans', {
  filters: {
    'is-using-volumetric-measurements': (plan, { isTrue }) =>
      plan.text('material-type-ultimate-parent-qualified-names').includes('Aggregate') === isTrue,
  },
});
