import { useParam, useRoute } from '@core/router/use-route';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { joinPresent } from '@lib/text/join';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { ReadingTypesList } from '../reading-types-list';

export const SiteReadingTypesView = observer(function SiteReadingTypesView() {
  const { id, modelTask } = useRoute(MaterialSiteRoute);

  return (
    <PageLayout
      title="Material Site Reading Material Types"
      subtitle={joinPresent(
        [modelTask.value?.name, "Which material each mix code in the plant's readings means"],
        ' · ',
      )}
      icon="material-type"
    >
      <ReadingTypesList siteIds={[id]} supplierId={useParam('material_supplier_id')} isSiteLevel />
    </PageLayout>
  );
});
