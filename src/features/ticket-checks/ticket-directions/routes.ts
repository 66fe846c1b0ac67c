import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'material-transaction-directions': {
    title: 'Tickets by Direction',
    page: () => import('./screens/ticket-directions.view'),
    sidebar: { beside: 'Tickets Without a Shift', icon: 'material-transaction' },
  },
});
