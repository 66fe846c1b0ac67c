import { editRouteOf } from '@data/loading/edit-route-of';
import { requireEditable } from '@data/loading/record-behaviours';
import { ActionItemRoute } from './action-item.route';

export const EditActionItemRoute = editRouteOf(ActionItemRoute, [requireEditable(ActionItemRoute)]);
