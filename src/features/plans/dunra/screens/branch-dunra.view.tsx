import { routeView } from '@core/router/route-view';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { FormSection } from '@ui/forms/form-section';
import { ChangeSetForm } from '../change-set-form';
import { BranchDunraRoute } from './branch-dunra.route';
import { DunraPage } from './dunra-page';

export const BranchDunraView = routeView(BranchDunraRoute, ({ screen }) => (
  <DunraPage>
    <FormSection>
      <CustomerPicker
        label="Customer"
        hint="One customer's plans are changed at a time."
        value={screen.customerId}
        onChange={screen.chooseCustomer}
        picksOnlyOption
      />
    </FormSection>

    {screen.customerId && <ChangeSetForm key={screen.customerId} customerId={screen.customerId} />}
  </DunraPage>
));
