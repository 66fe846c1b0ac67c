import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { BusinessUnitForm } from '../business-unit-form';

export const NewBusinessUnitView = observer(function NewBusinessUnitView() {
  return (
    <PageLayout title="New Business Unit" icon="business-unit" width="narrow">
      <BusinessUnitForm />
    </PageLayout>
  );
});
