import { mount } from '@core/router/tree/mount';
import { hasTruckerRateAccess } from '@session/guards/guards';
import { BRANCH, TRUCKER } from '@session/navigation/perspectives';

const driverRevenue = { title: 'Driver Revenue', page: () => import('./screens/driver-revenue.view') };
const sidebar = { reportHeading: 'Cost', icon: 'dollar-sign' } as const;

export const routes = [
  mount(BRANCH, {
    'monitor.driver-revenue-report': {
      ...driverRevenue,
      sidebar: { ...sidebar, rights: ['isMemberOfBranch'] },
    },
  }),
  mount(TRUCKER, {
    'monitor.driver-revenue-report': {
      ...driverRevenue,
      sidebar: { ...sidebar, shouldRender: hasTruckerRateAccess },
    },
    'monitor.vehicle-revenue-report': {
      title: 'Vehicle Revenue',
      page: () => import('./screens/vehicle-revenue.view'),
      sidebar: { ...sidebar, icon: 'trailer', shouldRender: hasTruckerRateAccess },
    },
  }),
];
