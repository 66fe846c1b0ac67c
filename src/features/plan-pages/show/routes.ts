import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-production-plans.show': () => import('./screens/plan-page.view'),

  // Retired addresses, which old notifications still carry.
  'job-production-plans.show.truck-locations': () => import('./screens/truck-locations.route'),
});
