import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  trimora: {
    title: 'Trimora',
    page: () => import('./screens/trimora.view'),
    sidebar: { beside: 'Plans', icon: 'calendar-days' },
  },
});
