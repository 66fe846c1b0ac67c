import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  dashboard: {
    title: 'Dashboard',
    page: () => import('./screens/dashboard.view'),
    fallbackRoute: TRUCKER,
    sidebar: { icon: 'report', rights: ['isManagerOfTrucker'] },
  },
});
