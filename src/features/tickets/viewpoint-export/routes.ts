import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-transactions.estrant-zerith-viewpoint-export': {
    title: 'Viewpoint Export',
    page: () => import('./screens/viewpoint-export.view'),
  },
});
