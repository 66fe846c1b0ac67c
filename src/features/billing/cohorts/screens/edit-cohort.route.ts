import { editRouteOf } from '@data/loading/edit-route-of';
import { CohortRoute } from './cohort.route';

export const EditCohortRoute = editRouteOf(CohortRoute);
