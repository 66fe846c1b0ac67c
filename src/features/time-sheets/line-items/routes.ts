import { mount, type Attachment } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const LINE_ITEMS: Attachment = {
  title: 'Time Sheet Line Items',
  page: () => import('./screens/line-items.view'),
};

export const routes = [
  mount([BRANCH, CUSTOMER, TRUCKER], {
    'time-sheet-line-items': { ...LINE_ITEMS, sidebar: { beside: 'Time Sheets', icon: 'list' } },
  }),
  mount(BRANCH, {
    'truckers.time-sheet-line-items': {
      ...LINE_ITEMS,
      sidebar: { title: 'Driver Line Items', beside: 'Truckers', icon: 'list' },
    },
  }),
];
