import { routeView } from '@core/router/route-view';
import { tellOfShiftsAhead } from '@records/shifts/shifts-ahead';
import { SessionUser } from '@session/user/session-user';
import { SearchInput } from '@ui/inputs/search-input';
import { PageLayout } from '@ui/page/page-layout';
import { AttributeList } from '@ui/settings/attribute-list';
import { Loaded } from '@ui/states/loaded';
import { settingOptionsFor } from '../tables/setting-options-for';
import { reloadInForce, SettingsRoute } from './settings.route';

export const SettingsView = routeView(SettingsRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Settings"
    icon="settings"
    toolbar={
      <SearchInput
        placeholder="Search settings"
        value={screen.q}
        onSearch={(text) => (screen.q = text)}
        debounce={100}
        className="w-full sm:w-72"
      />
    }
  >
    <Loaded from={modelTask}>
      {({ organization, setting }) => (
        <AttributeList
          options={settingOptionsFor(organization, route.use(SessionUser))}
          models={{ organization, setting }}
          searchText={screen.q}
          afterSave={(saved) => {
            if (saved === setting) return reloadInForce(organization);

            return organization.isA('trucker') && !organization.isActive && tellOfShiftsAhead(organization);
          }}
        />
      )}
    </Loaded>
  </PageLayout>
));
