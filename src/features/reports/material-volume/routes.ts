import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.material-volume': {
    title: 'Material Volume',
    page: () => import('./screens/material-volume.view'),
    sidebar: { reportHeading: 'Production', icon: 'ton' },
  },
});
