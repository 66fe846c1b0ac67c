import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-sites.show.plans': {
    title: 'Plant Production Plan',
    page: () => import('./screens/site-plans.view'),
    sidebar: { icon: 'job-production-plan', order: 3 },
  },
  plans: { title: 'Plans', page: () => import('./screens/supplier-plans.view') },
});
