import { useRoute } from '@core/router/use-route';
import { formatKey } from '@lib/labels/key-labels';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { constraintName, describeConstraint, describeUnits } from '../constraints/constraint-label';
import { NarrowingRows } from '../rates/narrowing';
import { AgreementRoute } from '../screens/agreement.route';
import { ConstraintRoute } from './constraint.route';

export const ConstraintView = observer(function ConstraintView() {
  const agreement = useRoute(AgreementRoute).modelTask.value;

  return (
    <RecordPage
      from={useRoute(ConstraintRoute).modelTask}
      title="Constraint"
      icon="balance-scale"
      header={(constraint) => ({
        title: constraintName(constraint),
        subtitle: 'Driver day time card constraint',
        status: <StatusBadge status={constraint.status} />,
        actions: agreement?.isEditable && (
          <BtnLinkTo to="~rate-agreements.show.driver-day-time-card-constraints.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(constraint) => (
        <>
          <Card title="Details">
            <CardRow label="Per driver day">{describeConstraint(constraint)}</CardRow>
            <CardRow label="Units">{describeUnits(constraint)}</CardRow>
            <CardRow label="Shifts grouped by">
              {constraint.shiftSetGroupedBy === 'broker' ? 'Branch' : formatKey(constraint.shiftSetGroupedBy)}
            </CardRow>
          </Card>
          <Card title="Applies To">
            <NarrowingRows of={constraint} />
          </Card>
        </>
      )}
    </RecordPage>
  );
});
