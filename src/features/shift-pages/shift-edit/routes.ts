import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const editShift = { title: 'Edit', page: () => import('./screens/edit-shift.view') };

export const routes = [
  mount([CUSTOMER, TRUCKER], { 'shifts.show.edit': editShift }),
  mount(TRUCKER, {
    'shifts.show.edit.driver': { title: 'Driver', page: () => import('./screens/driver.view') },
    'shifts.show.edit.trailer': { title: 'Trailer', page: () => import('./screens/trailer.view') },
    'shifts.show.edit.tractor': { title: 'Tractor', page: () => import('./screens/tractor.view') },
    'shifts.show.expected-time-of-arrivals': {
      title: 'Expected Arrival',
      page: () => import('./screens/arrival.view'),
    },
  }),
];
