import { mount } from '@core/router/tree/mount';
import { DEVELOPER } from '@session/navigation/perspectives';

export const routes = mount(DEVELOPER, {
  eticketing: {
    title: 'E-Ticketing',
    page: () => import('./screens/eticketing.view'),
    sidebar: { group: 'Activity', icon: 'material-transaction', isMain: true },
  },
  'eticketing.show': { title: 'E-Ticketing', page: () => import('./screens/inspected-plan.view') },
});
