import { mount } from '@core/router/tree/mount';
import {
  ADMIN,
  BRANCH,
  CUSTOMER,
  DEVELOPER,
  MATERIAL_SUPPLIER,
  TRUCKER,
  USER,
} from '@session/navigation/perspectives';

export const routes = mount('', {
  browse: { layout: () => import('@session/perspectives/browse-route') },
  [ADMIN]: { title: 'Admin', layout: () => import('@session/perspectives/admin-route') },
  [BRANCH]: { layout: () => import('@session/perspectives/branch-route') },

  [`${BRANCH}.customers`]: { title: 'Customers' },
  [CUSTOMER]: { layout: () => import('@session/perspectives/customer-route') },

  [`${BRANCH}.truckers`]: { title: 'Truckers' },
  [TRUCKER]: { layout: () => import('@session/perspectives/trucker-route') },

  [`${BRANCH}.developers`]: { title: 'Developers' },
  [DEVELOPER]: { layout: () => import('@session/perspectives/developer-route') },

  [`${BRANCH}.material-suppliers`]: { title: 'Material Suppliers' },
  [MATERIAL_SUPPLIER]: { layout: () => import('@session/perspectives/material-supplier-route') },

  'browse.users': { title: 'Users' },
  [USER]: { layout: () => import('@session/perspectives/user-route') },
});
