import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'inventory-forecast': { redirect: '~material-site-material-type-inventory-forecast' },
  'material-site-material-type-inventory-forecast': {
    title: 'Inventory Estimator',
    page: () => import('./screens/estimator.view'),
  },
  'inventory-changes': { title: 'Forecasts', page: () => import('./screens/inventory-changes.view') },
  'inventory-changes.show': { title: 'Forecast', page: () => import('./screens/inventory-change.view') },
  'inventory-estimate-dashboard': {
    title: 'Inventory Estimate Dashboard',
    page: () => import('./screens/dashboard.view'),
  },
});
