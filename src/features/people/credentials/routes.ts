import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';
import { referenceRoutes } from '@ui/reference-lists/reference-routes';

const types = () => import('./credential-types');

export const routes = mount(CUSTOMER, {
  ...referenceRoutes('user-credential-classifications', types, { screens: ['show', 'edit'] }),
  'user-credential-classifications': {
    title: 'Credential Types',
    page: () => import('./screens/credentials.view'),
    sidebar: { beside: 'Users', icon: 'id-card', altTitles: ['credentials'] },
  },
});
