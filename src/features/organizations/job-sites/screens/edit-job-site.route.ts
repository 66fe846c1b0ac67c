import { editRouteOf } from '@data/loading/edit-route-of';
import { JobSiteRoute } from './job-site.route';

export const EditJobSiteRoute = editRouteOf(JobSiteRoute);
