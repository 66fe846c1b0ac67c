import { mount } from '@core/router/tree/mount';
import { CUSTOMER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';

const page = () => import('./screens/ticket.view');
const image = () => import('./screens/ticket-image.view');
const EDIT = { title: 'Edit', page: () => import('./screens/edit-ticket.view') };

export const routes = [
  mount(MATERIAL_SUPPLIER, {
    'material-transactions.show': { layout: () => import('./screens/supplier-ticket.route'), page },
    'material-transactions.show.image': image,
    'material-transactions.show.edit': EDIT,
    'material-transactions.show.edit.destroy': {
      page: () => import('./screens/delete-ticket.view'),
      admits: ['isMemberOfBranch'],
    },
  }),
  mount(CUSTOMER, {
    // The shift's page already lists its tickets, so this address leads there.
    'shifts.show.material-transactions': { redirect: '~shifts.show' },
    'shifts.show.material-transactions.show': {
      layout: () => import('./screens/customer-ticket.route'),
      page,
      admits: ['isAdmin', 'isBranchMembershipNotEmpty'],
    },
    'shifts.show.material-transactions.show.image': image,
  }),
  mount(TRUCKER, {
    'shifts.show.material-transactions': { redirect: '~shifts.show' },
    'shifts.show.material-transactions.new': () => import('./screens/new-ticket.view'),
    'shifts.show.material-transactions.show': {
      layout: () => import('./screens/trucker-ticket.route'),
      page,
    },
    'shifts.show.material-transactions.show.image': image,
    'shifts.show.material-transactions.show.edit': EDIT,
    'shifts.show.material-transactions.show.edit.destroy': () => import('./screens/delete-ticket.view'),
  }),
];
