import { routeView } from '@core/router/route-view';
import { agreementName } from '@records/rates/agreement-name';
import { DeletePage } from '@ui/page/delete-page';
import { DeleteAgreementRoute } from './delete-agreement.route';

export const DeleteAgreementView = routeView(DeleteAgreementRoute, ({ modelTask }) => (
  <DeletePage
    from={modelTask}
    kind="Rate Agreement"
    nameOf={agreementName}
    cancelTo="~rate-agreements.show"
    doneTo="~rate-agreements"
  />
));
