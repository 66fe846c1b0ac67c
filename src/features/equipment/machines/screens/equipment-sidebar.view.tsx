import { cached } from '@core/reactive/cached';
import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { type PaneEntry, ResourcePane } from '@features/crews/resource-pane/resource-pane';
import { crewSearch } from '@lib/hauling/searches';
import { sortBy } from '@lib/lists/sort-by';
import { observer } from 'mobx-react-lite';
import { useOwner } from '../use-owner';
import { CustomerEquipmentRoute } from './equipments.route';

type Equipment = ReturnType<typeof useOwner>['equipment'];

/** Keeps the rows sorted. Otherwise, each machine that the user opens would sort them again. */
class PaneEntries extends ViewState<{ equipment: Equipment }> {
  @cached private get entries() {
    return sortBy(this.props.equipment.arrived, 'classificationName').map(
      ({ id, nickname, externalId, classificationName }) => ({
        nickname,
        externalId,
        classificationName,
        entry: {
          id,
          title: nickname,
          subtitle: externalId,
          group: classificationName,
          link: { to: '~equipments.show', params: { equipment_id: id } },
        } satisfies PaneEntry,
      }),
    );
  }

  readonly matching = (text: string): PaneEntry[] => crewSearch(this.entries, text).map(({ entry }) => entry);
}

const EquipmentSidebar = observer(function EquipmentSidebar() {
  const { equipment } = useOwner();
  const entries = useViewState(PaneEntries, { equipment });

  return (
    <ResourcePane
      title="Equipment"
      listLink={{ to: '~equipments' }}
      from={equipment}
      entriesFor={entries.matching}
      openId={useService(Router).current?.params.equipment_id}
    />
  );
});

export const BranchEquipmentFrame = routeView(Route, () => <EquipmentSidebar />);
export const CustomerEquipmentFrame = routeView(CustomerEquipmentRoute, () => <EquipmentSidebar />);
