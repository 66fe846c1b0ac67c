import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  schedule: { title: 'Schedule', page: () => import('./screens/supplier-schedule.view') },
  'material-sites.show.schedule': {
    title: 'Schedule',
    page: () => import('./screens/site-schedule.view'),
    sidebar: { icon: 'calendar-days', order: 4 },
  },
});
