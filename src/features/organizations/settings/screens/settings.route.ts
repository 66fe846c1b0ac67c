import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { loadSetting } from '@records/settings/is-setting-value-from-organization';
import { OrganizationRoute } from '@session/perspectives/organization-route';

type Organization = RecordOf<'broker' | 'customer' | 'trucker'>;

const CONTACTS = ['default-operations-contact', 'default-financial-contact'];

export class SettingsScreen extends Screen {
  @queryParam({ replace: true }) accessor q = '';
}

/** Loads the settings of the page's branch, customer or trucker. */
export class SettingsRoute extends Route {
  override screen = this.screenState(SettingsScreen);

  override modelTask = modelTask(this, function* () {
    const organization = yield* this.enclosing(OrganizationRoute<Organization>).modelTask.wait();
    // The user may have come to the organization's pages days ago, and a colleague may have changed its settings since.
    yield* reloadInForce(organization);

    return { organization, setting: yield* loadSetting(organization) };
  });
}

/**
 * Reloads the organization, because the server works out its values and its logo from the setting record. It includes what the
 * rows name, because a colleague may have chosen a person who was not loaded yet.
 */
export function reloadInForce(organization: Organization) {
  return organization.reload({
    include: organization.isA('customer')
      ? [...CONTACTS, 'default-contractor', 'customer-setting']
      : CONTACTS,
    meta: { [organization.modelName]: 'logo_svg' },
  });
}
