import { useComputedTask } from '@core/views/use-computed-task';
import { ClosedCodeMark } from '@features/plans/cost-code-swap/closed-code-mark';
import { CostCodeSwap } from '@features/plans/cost-code-swap/cost-code-swap';
import type { CostCodeSwapProps } from '@features/plans/cost-code-swap/cost-code-swap-state';
import { loadPlanCostCodes } from '@features/plans/cost-code-swap/load-plan-cost-codes';
import { useProjectDescriptions } from '@features/plans/cost-code-swap/use-project-descriptions';
import { canUserEdit, type PlanProps } from '@features/plans/frame/plan';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

export const CostCodes = observer(function CostCodes({ plan }: PlanProps) {
  const [swap, setSwap] = useState<CostCodeSwapProps | null>(null);

  const loaded = useComputedTask(plan, loadPlanCostCodes);
  const links = loaded.value?.filter((link) => !link.isDestroyed) ?? [];
  useProjectDescriptions(plan);

  return (
    <>
      <LoadedList
        aria-label="Cost codes"
        from={loaded}
        items={links}
        empty={{ title: 'The plan has no cost codes', isCompact: true }}
      >
        {(source) => (
          <ListItem
            icon="cost-code"
            title={source.costCode?.code}
            subtitle={source.costCodeDescription}
            aside={<ClosedCodeMark plan={plan} costCode={source.costCode} />}
            actions={
              canUserEdit(plan) &&
              links.length > 1 && (
                <Btn icon="exchange" onClick={() => setSwap({ plan, source })}>
                  Swap
                </Btn>
              )
            }
          />
        )}
      </LoadedList>

      {canUserEdit(plan) && links.length > 0 && (
        <CardBody className="py-2.5">
          <Btn size="sm" onClick={() => setSwap({ plan })}>
            Assign to Work
          </Btn>
        </CardBody>
      )}

      {swap && (
        <CostCodeSwap
          {...swap}
          costCodes={compact(links.map((link) => link.costCode))}
          onClose={() => setSwap(null)}
        />
      )}
    </>
  );
});
