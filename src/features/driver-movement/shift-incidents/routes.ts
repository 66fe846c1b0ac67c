import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'shifts.show.incidents': { title: 'Incidents', page: () => import('./screens/shift-incidents.view') },
});
