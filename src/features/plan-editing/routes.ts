import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';

export const routes = mount(CUSTOMER, {
  'job-production-plans.show.edit': { title: 'Edit', page: () => import('./screens/edit-plan.view') },
});
