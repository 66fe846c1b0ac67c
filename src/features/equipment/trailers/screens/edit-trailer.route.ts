import { editRouteOf } from '@data/loading/edit-route-of';
import { TrailerRoute } from './trailer.route';

export const EditTrailerRoute = editRouteOf(TrailerRoute);
