import { routeView } from '@core/router/route-view';
import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { type PaneEntry, ResourcePane } from '@features/crews/resource-pane/resource-pane';
import { crewSearch } from '@lib/hauling/searches';
import { sortBy } from '@lib/lists/sort-by';
import { observer } from 'mobx-react-lite';
import { useOwner } from '../use-owner';
import { BranchEquipmentRoute, CustomerEquipmentRoute } from './equipments.route';

const EquipmentSidebar = observer(function EquipmentSidebar() {
  const { equipment } = useOwner();

  const entriesFor = (searchQuery: string) =>
    crewSearch(sortBy(equipment.value, 'classificationName'), searchQuery).map((piece): PaneEntry => ({
      id: piece.id,
      title: piece.nickname,
      subtitle: piece.externalId,
      group: piece.classificationName,
      link: { to: '~equipments.show', params: { equipment_id: piece.id } },
    }));

  return (
    <ResourcePane
      title="Equipment"
      listLink={{ to: '~equipments' }}
      from={equipment}
      entriesFor={entriesFor}
      openId={useService(Router).current?.params.equipment_id}
    />
  );
});

export const BranchEquipmentFrame = routeView(BranchEquipmentRoute, () => <EquipmentSidebar />);
export const CustomerEquipmentFrame = routeView(CustomerEquipmentRoute, () => <EquipmentSidebar />);
