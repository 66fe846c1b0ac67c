import { useRoute } from '@core/router/use-route';
import { ResourcePageBtn } from '@features/people/unavailabilities/resource-page-btn';
import { formatCurrency } from '@lib/numbers/format-number';
import { isPresent } from '@lib/values/presence';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { formatDays } from '../format-days';
import { RentalStatusChanger } from '../rental-status-changer';
import { RentalRoute } from './rental.route';

export const RentalView = observer(function RentalView() {
  return (
    <RecordPage
      from={useRoute(RentalRoute).modelTask}
      title="Rental"
      icon="key"
      width="narrow"
      header={(rental) => ({
        title: rental.equipment?.displayName || 'Rental',
        status: <StatusBadge status={rental.status} />,
        actions: (
          <BtnLinkTo to="~equipment-rentals.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(rental) => (
        <Card title="Rental">
          <CardRow label="Status">
            <RentalStatusChanger rental={rental} />
          </CardRow>
          <CardRow
            label="Equipment"
            actions={rental.equipment && <ResourcePageBtn resource={rental.equipment} />}
          >
            {rental.equipment?.displayName}
          </CardRow>
          <CardRow label="Classification">{rental.equipmentClassification?.name}</CardRow>
          <CardRow label="Supplier">{rental.equipmentSupplier?.name}</CardRow>
          <CardRow label="Approximate cost">
            {isPresent(rental.approximateCostPerDay)
              ? `${formatCurrency(rental.approximateCostPerDay)} a day`
              : null}
          </CardRow>
          <CardRow label="Planned">{formatDays(rental.startOnPlanned, rental.endOnPlanned)}</CardRow>
          <CardRow label="Actual">{formatDays(rental.startOn, rental.endOn)}</CardRow>
          <CardRow label="Description">{rental.description}</CardRow>
        </Card>
      )}
    </RecordPage>
  );
});
