import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { LocalSettings } from '@platform/storage/local-settings';
import { CustomerOption } from '@records/customers/customer-options';
import { TruckerOption } from '@records/truckers/trucker-options';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import {
  type Listed,
  type ListedKind,
  type OrganizationListProps,
  OrganizationListState,
  type TradingPartner,
} from './organization-list-state';
import { OrganizationMap } from './organization-map';
import { linkTo, OrganizationRow } from './organization-row';

const MAP_COLLAPSED = 'isOrganizationListMapCollapsed';

/** Lists customers, truckers or other organizations by name, page by page. The map above the list can be folded up. */
export const OrganizationList = observer(function OrganizationList<Kind extends ListedKind>(
  props: OrganizationListProps<Kind>,
) {
  const { filter, empty, selectedBusinessUnitId } = props;
  const list = useViewState(OrganizationListState<Kind>, props);
  const localSettings = useService(LocalSettings);
  const isMapCollapsed = localSettings.isOn(null, MAP_COLLAPSED);
  const organizations: readonly Listed[] = list.value ?? [];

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
            organizations={organizations.filter(hasAddress)}
            linkTo={linkTo}
            className="h-64 rounded-b-card max-sm:h-36"
          />
        )}
      </Card>

      {!selectedBusinessUnitId && <FailedPart from={list.customerBusinessUnits} beside={list} />}
      <LoadedList aria-label={list.label} from={list} empty={empty}>
        {(organization: Listed) =>
          isTradingPartner(organization) ? (
            <OrganizationRow
              organization={organization}
              businessUnits={list.businessUnitsOf(organization)}
              showsBranch={!filter.broker}
            />
          ) : (
            <ListItem link={linkTo(organization)} title={organization.name} />
          )
        }
      </LoadedList>
    </>
  );
});

function isTradingPartner(organization: Listed): organization is TradingPartner {
  return organization instanceof CustomerOption || organization instanceof TruckerOption;
}

function hasAddress(organization: Listed): organization is TradingPartner | RecordOf<'broker'> {
  return isTradingPartner(organization) || organization.isA('broker');
}
