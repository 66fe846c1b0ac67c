import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const list: Attachment = {
  title: 'Certification Requirements',
  page: () => import('./screens/requirements.view'),
};
const show: Attachment = {
  layout: () => import('./screens/requirement.route'),
  page: () => import('./screens/requirement.view'),
};
const edit: Attachment = { title: 'Edit', page: () => import('./screens/edit-requirement.view') };

export const routes = [
  mount([BRANCH, DEVELOPER], {
    'certification-requirements.new': { title: 'New', page: () => import('./screens/new-requirement.view') },
    'certification-requirements.show': show,
  }),

  mount(BRANCH, {
    'certification-requirements': {
      ...list,
      sidebar: {
        group: 'Administration',
        beside: 'Truckers',
        icon: 'list-check',
        rights: ['isUserBranchManager'],
      },
    },
    'certification-requirements.show.edit': edit,
  }),

  // The list and the form for a new requirement of a project are declared with the project's other pages.
  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.certification-requirements.show': show,
    'projects.show.certification-requirements.show.edit': { ...edit, admits: ['isUserBranchManager'] },
  }),

  // Everybody who may see a developer may see what it requires.
  mount(DEVELOPER, {
    'certification-requirements': { ...list, sidebar: { group: 'Management', icon: 'list-check' } },
    'certification-requirements.show.edit': { ...edit, admits: ['isUserBranchManager'] },
  }),
];
