import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(BRANCH, {
  'organization-formatters': {
    title: 'Organization Formatter Editor',
    page: () => import('./screens/formatters.view'),
    sidebar: {
      title: 'Formatters',
      beside: 'Settings',
      icon: 'file-spreadsheet',
    },
  },
});
