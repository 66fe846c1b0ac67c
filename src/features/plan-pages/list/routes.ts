import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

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
];
