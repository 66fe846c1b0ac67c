import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

const sidebar = { reportHeading: 'Cost', icon: 'report' } as const;

export const routes = mount(BRANCH, {
  'monitor.service-type-unit-of-measure-report': {
    title: 'Service Type and Unit of Measure',
    page: () => import('./screens/billable-unit.view'),
    sidebar,
  },
  'monitor.held-hour-usage': {
    title: 'Held Hours',
    page: () => import('./screens/held-hours.view'),
    sidebar: { ...sidebar, reportHeading: 'Trucking', icon: 'clock' },
  },
});
