import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'certification-requirements': {
    title: 'Certification Requirements',
    layout: () => import('./screens/requirements-section.route'),
    page: () => import('./screens/requirements.view'),
    sidebar: { group: 'Administration', icon: 'list-check', rights: ['isAdmin', 'isManagerMemberOfBranch'] },
  },
  'certification-requirements.new': { title: 'New', page: () => import('./screens/new-requirement.view') },
  'certification-requirements.show': {
    layout: () => import('./screens/requirement.route'),
    page: () => import('./screens/requirement.view'),
  },
  'certification-requirements.show.edit': {
    title: 'Edit',
    page: () => import('./screens/edit-requirement.view'),
  },
});
