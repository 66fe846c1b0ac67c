import { editRouteOf } from '@data/loading/edit-route-of';
import { ReferralRoute } from './referral.route';

export const EditReferralRoute = editRouteOf(ReferralRoute);
