import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ReferralForm } from '../referral-form';
import { NewReferralRoute } from './new-referral.route';

export const NewReferralView = routeView(NewReferralRoute, ({ modelTask }) => (
  <PageLayout title="New Referral" icon="handshake" width="narrow">
    <Loaded from={modelTask}>{(referral) => <ReferralForm referral={referral} />}</Loaded>
  </PageLayout>
));
