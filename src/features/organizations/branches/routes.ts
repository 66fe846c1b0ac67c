import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = [
  mount('browse', {
    branches: {
      title: 'Branches',
      page: () => import('./screens/branches.view'),
      sidebar: { scope: 'admin', icon: 'branch', isMain: true },
    },
    'branches.map': {
      title: 'Map Branch',
      page: () => import('./screens/branch-map.view'),
      admits: ['isAdmin'],
    },
    'branches.new': {
      title: 'New Branch',
      page: () => import('./screens/new-branch.view'),
      admits: ['isAdmin'],
    },
  }),

  mount(BRANCH, {
    'admin-toolkit': {
      title: 'Admin Toolkit',
      page: () => import('./screens/admin-toolkit.view'),
      sidebar: { icon: 'wrench', rights: ['isUserBranchManager'] },
    },
  }),
];
