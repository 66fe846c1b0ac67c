import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  insurance: {
    title: 'Insurance',
    layout: () => import('./screens/insurance.route'),
    page: () => import('./screens/insurance.view'),
    sidebar: { icon: 'shield', rights: ['isManagerOfTrucker'] },
  },
  'insurance.edit': { title: 'Edit', page: () => import('./screens/edit-insurance.view') },
  'insurance.edit.destroy': { title: 'Delete', page: () => import('./screens/delete-insurance.view') },
});
