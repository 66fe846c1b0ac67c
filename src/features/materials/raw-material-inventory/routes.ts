import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'raw-material-inventory': {
    title: 'Raw Material Inventory',
    page: () => import('./screens/supplier-inventory.view'),
  },
  'material-sites.show.raw-material-inventory': {
    title: 'Raw Material Inventory',
    page: () => import('./screens/site-inventory.view'),
    sidebar: { icon: 'material-type', order: 10 },
  },
});
