import { mount } from '@core/router/tree/mount';

export const routes = mount('browse', {
  'time-sheets': { redirect: 'browse' },
  'time-sheets.show': { title: 'Time Sheet', page: () => import('./screens/time-sheet.view') },
});
