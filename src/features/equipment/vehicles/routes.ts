import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  equipment: {
    layout: () => import('./screens/fleet.route'),
    redirect: '~equipment.trailers',
  },
});
