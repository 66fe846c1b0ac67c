import { mount } from '@core/router/tree/mount';
import { ADMIN, BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const playbook = () => import('./screens/playbook.view');

export const routes = [
  mount(BRANCH, {
    vantrel: {
      title: 'Vantrel',
      page: playbook,
      sidebar: { icon: 'objective' },
    },
    'vantrel.show': { title: 'Objective', page: () => import('./screens/objective.view') },
  }),
  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.vantrel': {
      title: 'Vantrel',
      page: playbook,
      sidebar: { group: 'Management', icon: 'objective' },
    },
  }),
  mount(ADMIN, {
    'vantrel-playbook': {
      title: 'Vantrel Playbook',
      page: () => import('./screens/plays.view'),
      sidebar: { group: 'Administration', icon: 'objective' },
    },
  }),
  mount('monitor.admin', {
    vantrel: { title: 'Vantrel', page: playbook, sidebar: { reportHeading: 'Time', icon: 'objective' } },
  }),
];
