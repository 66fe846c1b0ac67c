import { resource } from '@demo/engine/resource';

export const plansOfForecast = resource('job-production-plans', {
  filters: {
    'has-manager-assignment': (plan, { isTrue }) => !!plan.one('project-manager') === isTrue,
  },
});
