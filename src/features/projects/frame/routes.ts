import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, DEVELOPER], {
  'projects.show': { layout: () => import('./project.route') },
  'projects.show.certification-requirements': {
    title: 'Certification Requirements',
    page: () => import('./screens/project-requirements.view'),
    sidebar: { group: 'Management', icon: 'list-check' },
  },
  'projects.show.certification-requirements.new': {
    title: 'New',
    page: () => import('./screens/new-project-requirement.view'),
  },
});
