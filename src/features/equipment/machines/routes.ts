import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';

const pieces = {
  'equipments.new': { title: 'New', page: () => import('./screens/new-equipment.view') },
  'equipments.show': {
    layout: () => import('./screens/equipment.route'),
    page: () => import('./screens/equipment.view'),
  },
  'equipments.show.edit': { title: 'Edit', page: () => import('./screens/edit-equipment.view') },
};

const frames = () => import('./screens/equipment-sidebar.view');
const list = { title: 'Equipment', page: () => import('./screens/equipments.view') };

export const routes = [
  mount(BRANCH, {
    equipments: {
      ...list,
      layout: () => frames().then(({ BranchEquipmentFrame }) => BranchEquipmentFrame),
      sidebar: { icon: 'equipment' },
    },
    ...pieces,
  }),
  mount(CUSTOMER, {
    equipments: {
      ...list,
      layout: () => frames().then(({ CustomerEquipmentFrame }) => CustomerEquipmentFrame),
      sidebar: { icon: 'equipment' },
    },
    ...pieces,
  }),
];
