import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { TRUCKER } from '@session/navigation/perspectives';
import { DeletePage } from '@ui/page/delete-page';
import { DeleteInsuranceRoute } from './delete-insurance.route';

export const DeleteInsuranceView = routeView(DeleteInsuranceRoute, ({ modelTask }) => (
  <DeletePage<RecordOf<'trucker-insurance'>>
    from={modelTask}
    kind="Insurance"
    nameOf={({ companyName }) => (companyName ? `the insurance with ${companyName}` : 'this insurance')}
    cancelTo="~insurance"
    doneTo={TRUCKER}
  />
));
