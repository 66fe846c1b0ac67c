import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';

/** Tells views who may see the open screen. The screen's route sets the flags, and clears them when the user leaves. */
export class RouteRestrictionFlags extends Service {
  @tracked accessor isAdminOnly = false;
  @tracked accessor isBranchManagerOnly = false;
  @tracked accessor isCustomerManagerOnly = false;

  get isRouteRestricted(): boolean {
    return this.isAdminOnly || this.isBranchManagerOnly || this.isCustomerManagerOnly;
  }
}
