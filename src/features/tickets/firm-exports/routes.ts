import { mount } from '@core/router/tree/mount';
import type { SidebarEntry } from '@core/router/tree/mount';
import { Store } from '@data/store/store';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { type Firm, isSupplierOf } from './firms';

/** Lists the page in the menu of the one supplier that the file is made for. */
const listedFor = (firm: Firm): SidebarEntry => ({
  group: 'Reports',
  icon: 'file-download',
  shouldRender: (sessionUser, params) =>
    isSupplierOf(firm, sessionUser.use(Store).peek('material-supplier', params.material_supplier_id)),
});

const layout = () => import('./screens/firm-export.route');

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-transactions.corvane-export': {
    title: 'Corvane Ticket Export',
    layout,
    page: () => import('./screens/corvane-export.view'),
    sidebar: listedFor('corvane'),
  },
  'material-transactions.estrant-zerith-viewpoint-export': {
    title: 'Estrant Ticket Export',
    layout,
    page: () => import('./screens/estrant-export.view'),
    sidebar: listedFor('estrant'),
  },
  'material-transactions.pellmar-zerith-viewpoint-export': {
    title: 'Pellmar Ticket Export',
    layout,
    page: () => import('./screens/pellmar-export.view'),
    sidebar: listedFor('pellmar'),
  },
});
