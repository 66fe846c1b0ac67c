import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';

const IN_PLACE = { replace: true };

export class ReviewScreen extends Screen {
  @queryParam(IN_PLACE) accessor showTransactionStatuses = 'submitted';
  @queryParam(IN_PLACE) accessor showTransactionSources = 'user';
  @queryParam(IN_PLACE) accessor startOn = '';
  @queryParam(IN_PLACE) accessor endOn = '';
  @queryParam(IN_PLACE) accessor materialType = '';
  @queryParam(IN_PLACE) accessor materialSupplier = '';
  @queryParam(IN_PLACE) accessor materialSite = '';
  @queryParam(IN_PLACE) accessor customer = '';
  @queryParam(IN_PLACE) accessor trucker = '';
  @queryParam(IN_PLACE) accessor driver = '';
  @queryParam(IN_PLACE) accessor plan = '';
  @queryParam(IN_PLACE) accessor status = '';
  @queryParam(IN_PLACE) accessor jobSite = '';
  @queryParam(IN_PLACE) accessor loadOnInit = '';
}

/** Lists the tickets of the customer or the trucker in view. */
export class ReviewRoute extends Route {
  override screen = this.screenState(ReviewScreen);
  override behaviours = [maxWidth(3000), hideSidebar()];

  override deactivate(): void {
    this.screen.resetQuery('showTransactionStatuses', 'showTransactionSources', 'startOn', 'endOn');
  }
}
