import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';

const projectPlans = () => import('./screens/project-plans.view');

const sidebar = { icon: 'job-production-plan', isMain: true } as const;

export const routes = [
  mount(BRANCH, {
    'job-production-plans': {
      title: 'Plans',
      page: () => import('./screens/plans.view').then(({ BranchPlansView }) => BranchPlansView),
      sidebar: { ...sidebar, rights: ['isMemberOfBranch'] },
    },
  }),
  mount(CUSTOMER, {
    'job-production-plans': {
      title: 'Plans',
      page: () => import('./screens/plans.view').then(({ CustomerPlansView }) => CustomerPlansView),
      sidebar,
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
