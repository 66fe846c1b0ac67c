import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'monitor.tender-acceptance-report': {
    title: 'Tender Acceptance',
    page: () => import('./screens/acceptance-report.view'),
    sidebar: { reportHeading: 'Trucking', icon: 'tender' },
  },
});
