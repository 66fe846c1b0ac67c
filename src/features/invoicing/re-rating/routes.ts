import { mount } from '@core/router/tree/mount';

export const routes = mount('monitor.admin', {
  quembras: { redirect: 'monitor.admin.quembras.invoiced-tender-re-rating' },
  'quembras.invoiced-tender-re-rating': {
    title: 'Invoiced Tender Re-rating',
    page: () => import('./screens/re-rating.view'),
    sidebar: { reportHeading: 'Cost', icon: 'invoice' },
  },
});
