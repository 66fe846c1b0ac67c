import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const title = 'Driver Days';
const icon = 'driver-day';
const page = () => import('./screens/driver-days.view');

export const routes = [
  mount(BRANCH, { 'driver-days': { title, page, sidebar: { icon } } }),
  mount(CUSTOMER, {
    'driver-days': {
      title,
      page,
      fallbackRoute: CUSTOMER,
      sidebar: { beside: 'Active Shifts', icon, rights: ['isManagerOfCustomer'] },
    },
  }),
  mount(TRUCKER, {
    'driver-days': {
      title,
      page,
      fallbackRoute: TRUCKER,
      sidebar: { icon, rights: ['isManagerOfTrucker'] },
    },
  }),
];
