import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

const TITLE = 'Material Site Reading Material Types';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-site-reading-material-types': {
    title: TITLE,
    page: () => import('./screens/supplier-reading-types.view'),
  },
  'material-sites.show.material-site-reading-material-types': {
    title: TITLE,
    page: () => import('./screens/site-reading-types.view'),
    sidebar: { icon: 'material-type', order: 12, rights: ['isAdmin'] },
  },
  'material-sites.show.material-site-reading-material-types.show': {
    page: () => import('./screens/reading-type.view'),
  },
});
