import { resource } from '@demo/engine/resource';

export const monitoredPlans = resource('job-production-plans', {
  computed: { 'material-types': (plan) => plan.many('job-production-plan-material-types.material-type') },
});
