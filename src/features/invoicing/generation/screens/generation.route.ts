import { Route } from '@core/router/route';
import { defaultAllowedBranchLevel, requireAnyRight } from '@session/guards/guards';
import { TRUCKER } from '@session/navigation/perspectives';

/** A trucker may read its invoices, but only the branch generates them. */
export class GenerationRoute extends Route {
  override behaviours = this.routeName.startsWith(`${TRUCKER}.`)
    ? [requireAnyRight(defaultAllowedBranchLevel)]
    : [];
}
