import { editRouteOf } from '@data/loading/edit-route-of';
import { TenderRoute } from './tender.route';

export const EditTenderRoute = editRouteOf(TenderRoute);
