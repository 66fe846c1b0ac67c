import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  'equipment.tractors': {
    title: 'Tractors',
    page: () => import('./screens/tractors.view'),
    sidebar: { icon: 'tractor', rights: ['isManagerOfTrucker'] },
  },
  'equipment.tractors.new': () => import('./screens/new-tractor.view'),
  'equipment.tractors.show': {
    layout: () => import('./screens/tractor.route'),
    page: () => import('./screens/tractor.view'),
  },
  'equipment.tractors.show.edit': { title: 'Edit', page: () => import('./screens/edit-tractor.view') },
  'equipment.tractors.show.destroy': () => import('./screens/delete-tractor.view'),
});
