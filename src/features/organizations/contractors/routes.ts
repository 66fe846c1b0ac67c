import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  contractors: {
    title: 'Contractors',
    page: () => import('./screens/contractors.view'),
    sidebar: { group: 'Directory', icon: 'contractor', rights: ['isAdmin', 'isBranchMembershipNotEmpty'] },
  },
  'contractors.new': { title: 'New', page: () => import('./screens/new-contractor.view') },
  'contractors.show': {
    layout: () => import('./screens/contractor.route'),
    page: () => import('./screens/contractor.view'),
  },
  'contractors.show.edit': { title: 'Edit', page: () => import('./screens/edit-contractor.view') },
});
