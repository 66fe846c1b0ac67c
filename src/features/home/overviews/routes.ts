import { type Attachment, mount } from '@core/router/tree/mount';
import {
  ADMIN,
  BRANCH,
  CUSTOMER,
  DEVELOPER,
  MATERIAL_SUPPLIER,
  TRUCKER,
  USER,
} from '@session/navigation/perspectives';
import { SUPPLIER_PAGES } from './supplier-pages';
import { USER_PAGES } from './user-pages';

const OVERVIEW: Attachment['sidebar'] = { title: 'Overview', icon: 'columns', order: 0 };

export const routes = [
  mount('', {
    now: { title: 'Now', page: () => import('./screens/now.view'), sidebar: { icon: 'today', order: 0 } },
    'browse.index': {
      title: 'Home',
      page: () => import('./screens/browse.view'),
      sidebar: { icon: 'home', order: 1 },
    },
    [ADMIN]: { sidebar: { icon: 'shield', order: 2, rights: ['isAdmin'] } },
  }),

  mount([BRANCH, CUSTOMER, TRUCKER, DEVELOPER, MATERIAL_SUPPLIER], {
    index: { page: () => import('./screens/organization-overview.view'), sidebar: OVERVIEW },
  }),
  mount(USER, { index: { page: () => import('./screens/user-overview.view'), sidebar: OVERVIEW } }),
  mount(ADMIN, { index: { page: () => import('./screens/admin-overview.view'), sidebar: OVERVIEW } }),

  mount(MATERIAL_SUPPLIER, SUPPLIER_PAGES),
  mount(USER, USER_PAGES),
];
