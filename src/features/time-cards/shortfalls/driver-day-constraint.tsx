import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { formatKey } from '@lib/labels/key-labels';
import { formatCurrency } from '@lib/numbers/format-number';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

/** Shows one constraint, with a link to its tender. */
export const DriverDayConstraint = observer(function DriverDayConstraint({
  constraintId,
}: {
  constraintId: string;
}) {
  const store = useService(Store);
  const loaded = useComputedTask(constraintId, function* (id) {
    const constraint = yield* store.find('shift-set-time-card-constraint', id, { include: 'constrained' });
    const owner = yield* constraint.load('constrained');

    if (owner?.isA('tender')) yield* all([owner.load('buyer'), owner.load('seller')]);

    return constraint;
  });

  return (
    <Loaded from={loaded}>
      {({ name, constraintType, constrainedAmount, constrained }) => (
        <CardRow label={name || 'Constraint'}>
          {formatKey(constraintType)} of {formatCurrency(constrainedAmount)}
          {constrained?.isA('tender') && (
            <TextLink {...tenderLink(constrained)} className="ml-2">
              Tender #{constrained.id}
            </TextLink>
          )}
        </CardRow>
      )}
    </Loaded>
  );
});
