import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { Screen, queryParam } from '@core/router/screen';

export class CredentialsScreen extends Screen {
  @queryParam({ replace: true }) accessor isFilteringLaborers = true;
  @queryParam({ replace: true }) accessor isHidingUnusedClassifications = false;
  @queryParam({ replace: true }) accessor isFilteringActiveLaborers = false;
  @queryParam({ replace: true, type: 'string' }) accessor selectedCredential: string | null = null;

  @tracked accessor tab: 'credentials' | 'types' = 'credentials';
}

export class CredentialsRoute extends Route {
  override screen = this.screenState(CredentialsScreen);
}
