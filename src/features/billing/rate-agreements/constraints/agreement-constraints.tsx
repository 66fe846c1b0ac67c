import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { joinPresent } from '@lib/text/join';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { describeNarrowing } from '../rates/narrowing';
import { constraintName, describeConstraint, describeUnits, unitsToRecommend } from './constraint-label';

const INCLUDE = [
  'material-types',
  'trailer-classifications',
  'service-type-unit-of-measures.service-type',
  'service-type-unit-of-measures.unit-of-measure',
  'shift-scope',
];

export const AgreementConstraints = observer(function AgreementConstraints({
  agreement,
}: {
  agreement: RateAgreement;
}) {
  const constraints = useQueryAll('shift-set-time-card-constraint', {
    filter: { rate_agreement: agreement.id },
    include: INCLUDE,
  });
  useRefreshWhileShown(constraints);

  return (
    <Card
      title="Driver Day Time Card Constraints"
      actions={
        agreement.isEditable && (
          <BtnLinkTo to="~rate-agreements.show.driver-day-time-card-constraints.new" size="sm" icon="plus">
            Add Constraint
          </BtnLinkTo>
        )
      }
    >
      <LoadedList
        aria-label="Constraints"
        from={constraints}
        empty={{
          isCompact: true,
          title: 'No constraints',
          description: "A constraint sets a minimum or a maximum for a driver's day.",
        }}
      >
        {(constraint) => <ConstraintItem constraint={constraint} />}
      </LoadedList>
    </Card>
  );
});

const ConstraintItem = observer(function ConstraintItem({
  constraint,
}: {
  constraint: ShiftSetTimeCardConstraint;
}) {
  const recommended = unitsToRecommend(constraint);

  return (
    <ListItem
      link={{
        to: '~rate-agreements.show.driver-day-time-card-constraints.show',
        params: { shift_set_time_card_constraint_id: constraint.id },
      }}
      title={constraintName(constraint)}
      subtitle={joinPresent([describeUnits(constraint), describeNarrowing(constraint)], ' · ')}
      aside={
        <>
          {constraint.status !== 'active' && <StatusBadge status={constraint.status} />}
          {describeConstraint(constraint)}
        </>
      }
    >
      {recommended.length > 0 && (
        <p className="text-xs text-ink-subtle">Consider also leaving out {recommended.join(', ')}.</p>
      )}
    </ListItem>
  );
});
