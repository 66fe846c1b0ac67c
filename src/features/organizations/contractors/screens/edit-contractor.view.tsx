import { routeView } from '@core/router/route-view';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { RecordPage } from '@ui/page/record-page';
import { ContractorForm } from '../contractor-form';
import { EditContractorRoute } from './edit-contractor.route';

export const EditContractorView = routeView(EditContractorRoute, ({ route, modelTask }) => (
  <RecordPage
    from={modelTask}
    title="Edit Contractor"
    icon="contractor"
    width="narrow"
    header={(contractor) => ({
      actions: (
        <DeleteBtn model={contractor} label="Delete" afterDestroy={() => route.replaceWith('~contractors')} />
      ),
    })}
  >
    {(contractor) => <ContractorForm contractor={contractor} />}
  </RecordPage>
));
