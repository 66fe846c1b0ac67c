import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.profitability': {
    title: 'Profitability',
    page: () => import('./screens/profitability.view'),
    sidebar: { reportHeading: 'Cost', icon: 'dollar-sign' },
  },
});
