import { useRoute } from '@core/router/use-route';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency } from '@lib/numbers/format-number';
import { TRUCKER } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { ReferralRoute } from './referral.route';

export const ReferralView = observer(function ReferralView() {
  return (
    <RecordPage
      from={useRoute(ReferralRoute).modelTask}
      title="Referral"
      icon="handshake"
      width="narrow"
      header={(referral) => ({
        title: referral.trucker?.companyName,
        subtitle: 'Trucker referral',
        actions: (
          <BtnLinkTo to="~referrals.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: (
          <MenuItem link={{ to: '~referrals.show.edit.destroy' }} icon="trash-alt" isDestructive>
            Delete
          </MenuItem>
        ),
      })}
    >
      {(referral) => (
        <>
          <Card title="Details">
            <CardRow label="Trucker">
              <TextLink to={TRUCKER} params={{ trucker_id: referral.truckerId ?? '' }}>
                {referral.trucker?.companyName}
              </TextLink>
            </CardRow>
            <CardRow label="Referred by">{referral.user?.name}</CardRow>
            <CardRow label="Referred on">{formatDay(referral.referredOn)}</CardRow>
            <CardRow label="Notes">{referral.notes}</CardRow>
          </Card>

          <Card title="First shift bonuses">
            <CardRow label="Trucker bonus">{formatCurrency(referral.truckerFirstShiftBonusAmount)}</CardRow>
            <CardRow label="Truck bonus">{formatCurrency(referral.truckFirstShiftBonusAmount)}</CardRow>
          </Card>
        </>
      )}
    </RecordPage>
  );
});
