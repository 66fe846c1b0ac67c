import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-production-plans.show.incidents': {
    title: 'Incidents',
    page: () => import('./screens/plan-incidents.view'),
  },
});
