import { useRoute } from '@core/router/use-route';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { MatchingTenders } from '@features/billing/shift-scopes/matching-tenders';
import { agreementName } from '@records/rates/agreement-name';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { AdjustmentsCard } from '../adjustments/adjustments-card';
import { NarrowingRows } from '../rates/narrowing';
import { PriceBreakdownCard } from '../rates/price-breakdown-card';
import { RateDetails } from '../rates/rate-details';
import { TenderRatesCard } from '../rates/tender-rates-card';
import { AgreementRoute } from '../screens/agreement.route';
import { RateRoute } from './rate.route';

export const RateView = observer(function RateView() {
  const agreement = useRoute(AgreementRoute).modelTask.value;
  const isEditable = agreement?.canEditRates === true;
  const { modelTask } = useRoute(RateRoute);
  useRefreshWhileShown(modelTask);

  return (
    <RecordPage
      from={modelTask}
      title="Rate"
      icon="rate"
      header={(rate) => ({
        title: rate.label,
        subtitle: agreement && agreementName(agreement),
        status: <StatusBadge status={rate.status} />,
        actions: isEditable && (
          <BtnLinkTo to="~rate-agreements.show.rates.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        aside: (
          <>
            <MatchingTenders rateId={rate.id} />
            <TenderRatesCard rateId={rate.id} />
          </>
        ),
      })}
    >
      {(rate) => (
        <>
          <RateDetails rate={rate} isEditable={isEditable} />
          <Card title="Applies To">
            <NarrowingRows of={rate} />
          </Card>
          <AdjustmentsCard rate={rate} isEditable={isEditable} />
          <PriceBreakdownCard rate={rate} isEditable={isEditable} />
        </>
      )}
    </RecordPage>
  );
});
