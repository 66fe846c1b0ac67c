import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.classification-spend': {
    title: 'Classification Spend',
    page: () => import('./screens/classification-spend.view'),
    sidebar: { reportHeading: 'Cost', icon: 'trailer' },
  },
});
