import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-production-plans.show': { layout: () => import('./plan.route') },
});
