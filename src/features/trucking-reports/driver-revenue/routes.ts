import { mount } from '@core/router/tree/mount';
import { BRANCH, TRUCKER } from '@session/navigation/perspectives';

const driverRevenue = { title: 'Driver Revenue', page: () => import('./screens/driver-revenue.view') };
const sidebar = { reportHeading: 'Cost', icon: 'dollar-sign' } as const;

export const routes = [
  mount(BRANCH, {
    'monitor.driver-revenue-report': {
      ...driverRevenue,
      sidebar,
    },
  }),
  mount(TRUCKER, {
    'monitor.driver-revenue-report': {
      ...driverRevenue,
      fallbackRoute: TRUCKER,
      sidebar: { ...sidebar, rights: ['canSeeRatesOfTrucker'] },
    },
    'monitor.vehicle-revenue-report': {
      title: 'Vehicle Revenue',
      page: () => import('./screens/vehicle-revenue.view'),
      fallbackRoute: TRUCKER,
      sidebar: { ...sidebar, icon: 'trailer', rights: ['canSeeRatesOfTrucker'] },
    },
  }),
];
