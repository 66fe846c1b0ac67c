import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ReferralForm } from '../referral-form';
import { EditReferralRoute } from './edit-referral.route';

export const EditReferralView = routeView(EditReferralRoute, ({ modelTask }) => (
  <PageLayout title="Edit Referral" icon="handshake" width="narrow">
    <Loaded from={modelTask}>{(referral) => <ReferralForm referral={referral} />}</Loaded>
  </PageLayout>
));
