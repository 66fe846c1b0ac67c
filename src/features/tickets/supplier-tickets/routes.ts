import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-transactions': {
    title: 'Tickets',
    page: () => import('./screens/supplier-tickets.view'),
  },
  'material-transactions.search': () => import('./screens/search-tickets.view'),
});
