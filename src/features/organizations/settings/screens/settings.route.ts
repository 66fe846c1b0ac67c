import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { loadSetting } from '@records/settings/is-setting-value-from-organization';
import { OrganizationRoute } from '@session/perspectives/organization-route';

export class SettingsScreen extends Screen {
  @queryParam({ replace: true }) accessor q = '';
}

/** Loads the settings of the page's branch, customer or trucker. */
export class SettingsRoute extends Route {
  override screen = this.screenState(SettingsScreen);

  override modelTask = modelTask(this, function* () {
    const route = this.enclosing(OrganizationRoute<RecordOf<'broker' | 'customer' | 'trucker'>>);
    const organization = yield* route.modelTask.wait();

    return { organization, setting: yield* loadSetting(organization) };
  });
}
