import { routeView } from '@core/router/route-view';
import { DeletePage } from '@ui/page/delete-page';
import { agreementName } from '../parties';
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
