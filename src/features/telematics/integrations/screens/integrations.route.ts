import { Route } from '@core/router/route';
import { requireBranchMember } from '@session/guards/guards';

/** Encloses the providers' screens. */
export class IntegrationsRoute extends Route {
  override behaviours = [requireBranchMember()];
}
