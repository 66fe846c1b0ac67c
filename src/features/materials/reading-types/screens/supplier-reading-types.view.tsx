import { useParam, useRoute } from '@core/router/use-route';
import { useQueryAll } from '@data/loading/use-query-all';
import { joinPresent } from '@lib/text/join';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ReadingTypesList } from '../reading-types-list';

export const SupplierReadingTypesView = observer(function SupplierReadingTypesView() {
  const supplierId = useParam('material_supplier_id');

  const sites = useQueryAll('material-site', { filter: { 'material-supplier': supplierId } });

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
