import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER, USER } from '@session/navigation/perspectives';

const sidebar = { title: 'Shifts', icon: 'job-schedule-shift' } as const;

export const routes = [
  mount(CUSTOMER, {
    shifts: { page: () => import('./screens/customer-shifts.view'), sidebar },
    'shifts.search': { title: 'Search', page: () => import('./screens/search-customer-shifts.view') },
  }),
  mount(TRUCKER, {
    shifts: { page: () => import('./screens/trucker-shifts.view'), sidebar },
    'shifts.search': { title: 'Search', page: () => import('./screens/search-trucker-shifts.view') },
  }),
  mount(USER, {
    shifts: { title: 'My Shifts', page: () => import('./screens/my-shifts.view') },
    'shifts.search': { title: 'Search', page: () => import('./screens/search-my-shifts.view') },
  }),
];
