import { mount } from '@core/router/tree/mount';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-sites.show.transaction-rate-summary': {
    title: 'Transaction Rate Summary',
    page: () => import('./screens/rate-summary.view'),
    sidebar: { icon: 'chart-bar', order: 9 },
  },
});
