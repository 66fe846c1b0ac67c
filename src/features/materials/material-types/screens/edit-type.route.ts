import { editRouteOf } from '@data/loading/edit-route-of';
import { MaterialTypeRoute } from './material-type.route';

export const EditTypeRoute = editRouteOf(MaterialTypeRoute);
