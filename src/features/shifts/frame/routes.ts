import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = [
  mount([CUSTOMER, TRUCKER], { shifts: { title: 'Shifts' } }),
  mount(CUSTOMER, { 'shifts.show': { layout: () => import('./customer-shift.route') } }),
  mount(TRUCKER, { 'shifts.show': { layout: () => import('./trucker-shift.route') } }),
];
