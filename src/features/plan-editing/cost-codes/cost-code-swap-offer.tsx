import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { CostCodeSwap } from '@features/plans/cost-code-swap/cost-code-swap';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { compact, type Maybe } from '@lib/values/presence';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props extends PlanEditorProps {
  /** The saved cost code. */
  sourceCostCodeId: Maybe<string>;
  /** The cost code that the user has chosen in the form. */
  costCodeId: Maybe<string>;
}

/** If the user has replaced a cost code in a form, offers to replace it in the whole plan. */
export const CostCodeSwapOffer = observer(function CostCodeSwapOffer({
  plan,
  sourceCostCodeId,
  costCodeId,
}: Props) {
  const links = useService(PlanParts).costCodes(plan.id).value ?? [];
  const isReplaced = !!costCodeId && costCodeId !== sourceCostCodeId;
  const replaced = isReplaced && links.find((link) => link.costCodeId === sourceCostCodeId);

  // Remembers the link that is replaced, because the offer disappears during the swap.
  const [source, setSource] = useState<RecordOf<'job-production-plan-cost-code'> | null>(null);

  return (
    <>
      {replaced && (
        <AlertBox
          tone="blue"
          icon="exchange"
          actions={
            <Btn size="sm" onClick={() => setSource(replaced)}>
              Swap Cost Code
            </Btn>
          }
        >
          Replace {replaced.costCode?.label} in the plan’s other work too?
        </AlertBox>
      )}

      {source && (
        <CostCodeSwap
          plan={plan}
          source={source}
          targetId={costCodeId}
          costCodes={compact(links.map((link) => link.costCode))}
          onClose={() => setSource(null)}
        />
      )}
    </>
  );
});
