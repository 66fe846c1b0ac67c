import { mount } from '@core/router/tree/mount';
import { BRANCH } from '@session/navigation/perspectives';

export const routes = mount(`${BRANCH}.projects.show`, {
  'actuals-exports': {
    title: 'Actuals Exports',
    page: () => import('./screens/actuals-exports.view'),
    sidebar: { group: 'Reports', icon: 'file-download' },
  },
});
