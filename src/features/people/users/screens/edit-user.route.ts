import { editRouteOf } from '@data/loading/edit-route-of';
import { UserRoute } from '@session/perspectives/user-route';

export const EditUserRoute = editRouteOf(UserRoute);
