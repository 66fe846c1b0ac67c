import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const views = () => import('./screens/active-shifts.view');
const look = { title: 'Active Shifts', sidebar: { icon: 'job-schedule-shift' } } as const;

export const routes = [
  mount(BRANCH, {
    'active-shifts': { ...look, page: () => views().then(({ BranchActiveView }) => BranchActiveView) },
    shifts: { redirect: `${BRANCH}.active-shifts` },
  }),
  mount(CUSTOMER, {
    'shifts.active-shifts': {
      ...look,
      page: () => views().then(({ CustomerActiveView }) => CustomerActiveView),
    },
  }),
  mount(TRUCKER, {
    'shifts.active-shifts': {
      ...look,
      page: () => views().then(({ TruckerActiveView }) => TruckerActiveView),
      fallbackRoute: `${TRUCKER}.shifts`,
      sidebar: { ...look.sidebar, rights: ['isManagerOfTrucker'] },
    },
  }),
];
