import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';

export class BranchDunraScreen extends Screen<BranchDunraRoute> {
  @queryParam({ as: 'customer', replace: true }) accessor customerId = '';

  readonly chooseCustomer = (id: string): void => {
    this.customerId = id;
  };
}

export class BranchDunraRoute extends Route {
  override screen = this.screenState(BranchDunraScreen);
}
