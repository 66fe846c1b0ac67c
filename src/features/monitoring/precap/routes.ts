import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.precap': {
    title: 'Precap',
    page: () => import('./screens/precap.view'),
    sidebar: { reportHeading: 'Production', icon: 'material-type' },
  },
});
