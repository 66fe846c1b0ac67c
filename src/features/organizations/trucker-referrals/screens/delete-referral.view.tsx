import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { ReferralRoute } from './referral.route';

export const DeleteReferralView = observer(function DeleteReferralView() {
  return (
    <DeletePage
      from={useRoute(ReferralRoute).modelTask}
      kind="Referral"
      nameOf={(referral) => `the referral of ${referral.trucker?.companyName ?? 'this trucker'}`}
      successMessage="The trucker referral was destroyed."
      cancelTo="~referrals.show"
      doneTo="~referrals"
    />
  );
});
