import { Route } from '@core/router/route';
import { organizationOf, type ResponsibleOrganization } from '../responsible-organization';

export class ManagementRoute extends Route {
  get organization(): ResponsibleOrganization {
    return organizationOf(this);
  }
}
