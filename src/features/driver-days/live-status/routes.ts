import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const views = () => import('./screens/driver-day-status.view');
const title = 'Driver Day Status';

export const routes = [
  mount(BRANCH, {
    'driver-day-status': {
      title,
      page: () => views().then(({ BranchStatusView }) => BranchStatusView),
      sidebar: { icon: 'driver-day' },
    },
  }),
  mount(CUSTOMER, {
    'driver-day-status': {
      title,
      page: () => views().then(({ CustomerStatusView }) => CustomerStatusView),
      fallbackRoute: CUSTOMER,
      sidebar: { beside: 'Active Shifts', icon: 'driver-day', rights: ['isManagerOfCustomer'] },
    },
  }),
  mount(TRUCKER, {
    'driver-day-status': {
      title,
      page: () => views().then(({ TruckerStatusView }) => TruckerStatusView),
      fallbackRoute: TRUCKER,
      sidebar: { icon: 'driver-day', rights: ['isManagerOfTrucker'] },
    },
  }),
];
