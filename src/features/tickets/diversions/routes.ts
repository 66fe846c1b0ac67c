import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'material-transaction-diversions': {
    title: 'Diversions',
    page: () => import('./screens/diversions.view'),
    sidebar: { beside: 'Tickets Without a Shift', icon: 'route' },
  },
});
