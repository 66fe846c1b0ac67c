import { editRouteOf } from '@data/loading/edit-route-of';
import { AgreementRoute } from './agreement.route';

export const EditAgreementRoute = editRouteOf(AgreementRoute);
