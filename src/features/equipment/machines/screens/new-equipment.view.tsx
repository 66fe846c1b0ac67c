import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { EquipmentForm } from '../equipment-form';

export const NewEquipmentView = observer(function NewEquipmentView() {
  return (
    <PageLayout title="Add Equipment" icon="equipment" width="narrow">
      <EquipmentForm />
    </PageLayout>
  );
});
