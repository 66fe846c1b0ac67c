import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = mount([BRANCH, CUSTOMER, TRUCKER], {
  'driver-days.show': () => import('./screens/driver-day.view'),
});
