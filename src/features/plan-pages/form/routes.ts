import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-production-plans.new': { title: 'New', page: () => import('./screens/new-plan.view') },
  'job-production-plans.show.edit': { title: 'Edit', page: () => import('./screens/edit-plan.view') },
});
