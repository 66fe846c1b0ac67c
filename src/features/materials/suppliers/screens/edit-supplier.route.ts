import { editRouteOf } from '@data/loading/edit-route-of';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';

export const EditSupplierRoute = editRouteOf(MaterialSupplierRoute);
