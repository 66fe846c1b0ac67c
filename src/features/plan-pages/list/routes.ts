import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const projectPlans = () => import('./screens/project-plans.view');

export const routes = [
  mount([BRANCH, CUSTOMER], {
    'job-production-plans': {
      title: 'Plans',
      page: () => import('./screens/plans.view'),
      sidebar: { icon: 'job-production-plan', isMain: true },
    },
  }),
  mount([BRANCH, CUSTOMER, DEVELOPER], {
    'projects.show.plans': {
      title: 'Plans',
      page: projectPlans,
      sidebar: { group: 'Planning', icon: 'job-production-plan', order: 0 },
    },
    'projects.show.today': {
      title: 'Today',
      page: projectPlans,
      sidebar: { group: 'Planning', icon: 'calendar', order: 4 },
    },
  }),
];
