import { editRouteOf } from '@data/loading/edit-route-of';
import { MaterialSiteRoute } from '../material-site.route';

export const EditSiteRoute = editRouteOf(MaterialSiteRoute);
