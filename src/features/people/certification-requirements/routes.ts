import { type Attachment, mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const BRANCH_MANAGERS = ['isAdmin', 'isManagerMemberOfBranch'] as const;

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
        rights: BRANCH_MANAGERS,
      },
    },
    'certification-requirements.show.edit': edit,
  }),

  // A project's list and its new requirement are with the project's frame.
  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.certification-requirements.show': show,
    'projects.show.certification-requirements.show.edit': { ...edit, admits: BRANCH_MANAGERS },
  }),

  // Everybody who may see a developer may see its requirements.
  mount(DEVELOPER, {
    'certification-requirements': { ...list, sidebar: { group: 'Management', icon: 'list-check' } },
    'certification-requirements.show.edit': { ...edit, admits: BRANCH_MANAGERS },
  }),
];
