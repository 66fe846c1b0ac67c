import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-sites.show.monitor': {
    title: 'Monitor Site',
    page: () => import('./screens/site-monitor.view'),
    sidebar: { icon: 'monitor', order: 5 },
  },
});
