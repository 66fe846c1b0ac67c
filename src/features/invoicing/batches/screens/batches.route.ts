import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { BATCHING_RIGHTS } from '@features/invoicing/lists/invoicing-party';
import { requireAnyRight, requireBranchMember } from '@session/guards/guards';
import { CUSTOMER } from '@session/navigation/perspectives';

/** The days of the combined download. */
class BatchesScreen extends Screen {
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor endOn = '';
}

export class BatchesRoute extends Route {
  override screen = this.screenState(BatchesScreen);
  override behaviours = [
    this.routeName.startsWith(`${CUSTOMER}.`) ? requireAnyRight(BATCHING_RIGHTS) : requireBranchMember(),
  ];
}
