import { editRouteOf } from '@data/loading/edit-route-of';
import { requireEditable } from '@data/loading/record-behaviours';
import { IncidentRoute } from './incident.route';

export const EditIncidentRoute = editRouteOf(IncidentRoute, [requireEditable(IncidentRoute)]);
