import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { LocalSettings } from '@platform/storage/local-settings';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import {
  type ListedKind,
  type OrganizationListProps,
  OrganizationListState,
} from './organization-list-state';
import { OrganizationMap } from './organization-map';
import { linkTo, OrganizationRow } from './organization-row';

const MAP_COLLAPSED = 'isOrganizationListMapCollapsed';

/** Lists customers or truckers by name, page by page. The map above the list can be folded up. */
export const OrganizationList = observer(function OrganizationList<Kind extends ListedKind>(
  props: OrganizationListProps<Kind>,
) {
  const { modelName, filter, empty } = props;
  const list = useViewState(OrganizationListState<Kind>, props);
  const localSettings = useService(LocalSettings);
  const isMapCollapsed = localSettings.isOn(null, MAP_COLLAPSED);

  return (
    <>
      <Card
        title="Map"
        icon="map"
        shouldAnimate={false}
        actions={
          <>
            {!isMapCollapsed && list.hasMore && (
              <Btn variant="ghost" isPending={list.loadAllTask.isRunning} onClick={list.loadAllTask.start}>
                Show all
              </Btn>
            )}
            <Btn
              variant="ghost"
              icon={isMapCollapsed ? 'chevron-down' : 'chevron-up'}
              aria-label={isMapCollapsed ? 'Show map' : 'Hide map'}
              onClick={() => localSettings.toggleSetting(null, MAP_COLLAPSED)}
            />
          </>
        }
      >
        {!isMapCollapsed && (
          <OrganizationMap
            organizations={list.value ?? []}
            linkTo={linkTo}
            className="h-64 rounded-b-card max-sm:h-36"
          />
        )}
      </Card>

      <LoadedList aria-label={modelName === 'customer' ? 'Customers' : 'Truckers'} from={list} empty={empty}>
        {(organization) => (
          <OrganizationRow
            organization={organization}
            businessUnits={list.businessUnitsOf(organization)}
            showsBranch={!filter.broker}
          />
        )}
      </LoadedList>
    </>
  );
});
