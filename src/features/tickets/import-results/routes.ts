import { mount } from '@core/router/tree/mount';
import { ADMIN } from '@session/navigation/perspectives';

export const routes = mount(ADMIN, {
  'raw-material-transaction-import-results': {
    title: 'Ticket Imports',
    page: () => import('./screens/import-results.view'),
    sidebar: { group: 'Activity', icon: 'download' },
  },
});
