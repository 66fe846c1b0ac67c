import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-sites.show.mix-lot-monitoring': {
    title: 'MixLot Monitoring',
    page: () => import('./screens/mix-lots.view'),
    sidebar: { icon: 'monitor', order: 11, rights: ['isAdmin'] },
  },
});
