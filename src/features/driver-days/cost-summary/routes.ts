import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'monitor.day': {
    title: 'Cost of the Day',
    page: () => import('./screens/day-costs.view'),
    fallbackRoute: TRUCKER,
    sidebar: { reportHeading: 'Cost', icon: 'driver-day', rights: ['isManagerOfTrucker'] },
  },
});
