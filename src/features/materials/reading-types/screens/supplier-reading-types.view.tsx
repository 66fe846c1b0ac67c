import { useParam, useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { joinPresent } from '@lib/text/join';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ReadingTypesList } from '../reading-types-list';

export const SupplierReadingTypesView = observer(function SupplierReadingTypesView() {
  const supplierId = useParam('material_supplier_id');
  const queryAll = useService(QueryAll);

  const sites = useComputedTask(supplierId, (id) =>
    queryAll.perform('material-site', { filter: { 'material-supplier': id } }),
  );

  return (
    <PageLayout
      title="Material Site Reading Material Types"
      subtitle={joinPresent(
        [
          useRoute(MaterialSupplierRoute).modelTask.value?.name,
          "Which material each mix code in the plants' readings means",
        ],
        ' · ',
      )}
      icon="material-type"
    >
      <Loaded from={sites}>
        {(all) => <ReadingTypesList siteIds={all.map(({ id }) => id)} supplierId={supplierId} />}
      </Loaded>
    </PageLayout>
  );
});
