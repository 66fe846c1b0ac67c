import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'time-cards': {
    title: 'Time Cards',
    page: () => import('./screens/time-cards.view'),
    sidebar: { icon: 'time-card' },
  },
});
