import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'shifts.management': {
    title: 'Shift Management',
    page: () => import('./screens/management.view'),
    fallbackRoute: `${TRUCKER}.shifts`,
    sidebar: { icon: 'driver', rights: ['isManagerOfTrucker'], altTitles: ['Dispatch', 'Assign Drivers'] },
  },
});
