import { Router } from '@core/router/router';
import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { type PaneEntry, ResourcePane } from '@features/crews/resource-pane/resource-pane';
import { crewSearch } from '@lib/hauling/searches';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { observer } from 'mobx-react-lite';

export const LaborerSidebarView = observer(function LaborerSidebarView() {
  const laborers = useService(LaborerLoader).forCustomer(useParam('customer_id'));

  function entriesFor(searchQuery: string): PaneEntry[] {
    const found = crewSearch(
      sortBy(
        laborers.value?.filter(({ isActive }) => isActive),
        'classificationName',
      ),
      searchQuery,
    );
    const entries = [...groupToMap(found, ({ userId }) => userId ?? '')].map(([id, records]): PaneEntry => ({
      id,
      title: records[0].nickname,
      subtitle: joinPresent(
        records.map(({ classificationName }) => classificationName),
        ', ',
      ),
      link: { to: '~laborers.show', params: { user_id: id } },
    }));

    return sortBy(entries, 'title');
  }

  return (
    <ResourcePane
      title="Laborers"
      listLink={{ to: '~laborers' }}
      from={laborers}
      entriesFor={entriesFor}
      openId={useService(Router).current?.params.user_id}
    />
  );
});
