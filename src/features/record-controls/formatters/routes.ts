import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'organization-formatters': {
    title: 'Formatters',
    page: () => import('./screens/formatters.view'),
    sidebar: {
      beside: 'Settings',
      icon: 'file-spreadsheet',
      altTitles: ['Organization Formatter Editor'],
    },
  },
});
