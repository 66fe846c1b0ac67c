import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { ReadingTypeField } from '../reading-types-list';

export const ReadingTypeView = observer(function ReadingTypeView() {
  const store = useService(Store);
  const supplierId = useParam('material_supplier_id');

  const type = useComputedTask(useParam('material_site_reading_material_type_id'), (id) =>
    store.find('material-site-reading-material-type', id, {
      reload: true,
      include: 'material-site,material-type',
    }),
  );

  return (
    <RecordPage
      from={type}
      title="Reading Material Type"
      icon="material-type"
      width="narrow"
      header={({ externalId }) => ({ title: externalId })}
    >
      {(each) => (
        <Card title="Details">
          <CardRow label="Site">{each.materialSite?.name}</CardRow>
          <CardBody>
            <ReadingTypeField type={each} supplierId={supplierId} />
          </CardBody>
        </Card>
      )}
    </RecordPage>
  );
});
