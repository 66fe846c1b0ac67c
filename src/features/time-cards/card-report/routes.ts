import { mount, type Attachment } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const REPORT: Attachment = { title: 'Time Card Report', page: () => import('./screens/card-report.view') };

export const routes = [
  mount([BRANCH, CUSTOMER], {
    'invoices.time-card-report': { ...REPORT, sidebar: { beside: 'Time Card Management', icon: 'report' } },
  }),
  mount(TRUCKER, {
    'time-card-report': {
      ...REPORT,
      sidebar: { reportHeading: 'Time', icon: 'report', rights: ['isManagerOfTrucker'] },
    },
  }),
];
