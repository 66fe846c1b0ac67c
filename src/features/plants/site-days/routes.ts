import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  monitor: { title: 'Monitor', page: () => import('./screens/supplier-monitor.view') },
  'material-sites.show.info': {
    title: 'Info',
    page: () => import('./screens/site-info.view'),
    sidebar: { icon: 'material-site', order: 1 },
  },
  'material-sites.show.incidents': { sidebar: { icon: 'incident', order: 6 } },
  'material-sites.show.action-items': { sidebar: { icon: 'action-item', order: 6 } },
});
