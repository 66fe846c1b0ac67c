import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'culture-values': {
    title: 'Culture Values',
    page: () => import('./screens/culture-values.view'),
    sidebar: { icon: 'heart', beside: 'Meetings' },
  },
});
