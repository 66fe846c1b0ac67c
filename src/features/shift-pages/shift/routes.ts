import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export const routes = [
  mount([CUSTOMER, TRUCKER], { 'shifts.show': () => import('./screens/shift.view') }),
  mount(TRUCKER, { 'shifts.shift-assignments': () => import('./screens/shift-assignments.route') }),
];
