import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class SupplierInventoryScreen extends reportScreen({
  default: (today) => ({ startOn: today, endOn: today }),
  offersSingleDay: true,
}) {
  @queryParam({ as: 'selectedMaterialTypes', replace: true }) accessor selectedMaterialTypes: string[] = [];
}

class SiteInventoryScreen extends reportScreen(PAST_WEEK) {}

export class SupplierInventoryRoute extends Route {
  override screen = this.screenState(SupplierInventoryScreen);
}

export class SiteInventoryRoute extends Route {
  override screen = this.screenState(SiteInventoryScreen);
}
