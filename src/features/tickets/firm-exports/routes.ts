import { mount } from '@core/router/tree/mount';
import type { SidebarEntry } from '@core/router/tree/mount';
import { Store } from '@data/store/store';
import type { MaterialSupplier } from '@records/materials/material-supplier';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

/** In the menu of the one supplier that the file is made for. */
const listedFor = (isFirm: (supplier: MaterialSupplier) => boolean): SidebarEntry => ({
  group: 'Reports',
  icon: 'file-download',
  shouldRender(sessionUser, params) {
    const supplier = sessionUser.use(Store).peek('material-supplier', params.material_supplier_id);
    return !!supplier && isFirm(supplier);
  },
});

export const routes = mount(MATERIAL_SUPPLIER, {
  'material-transactions.corvane-export': {
    title: 'Corvane Ticket Export',
    page: () => import('./screens/corvane-export.view'),
    sidebar: listedFor(({ isCorvane }) => isCorvane),
  },
  'material-transactions.estrant-zerith-viewpoint-export': {
    title: 'Estrant Ticket Export',
    page: () => import('./screens/estrant-export.view'),
    sidebar: listedFor(({ isEstrant }) => isEstrant),
  },
  'material-transactions.pellmar-zerith-viewpoint-export': {
    title: 'Pellmar Ticket Export',
    page: () => import('./screens/pellmar-export.view'),
    sidebar: listedFor(({ isPellmar }) => isPellmar),
  },
});
