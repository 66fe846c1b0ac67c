import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import { ClosedCodeMark } from '@features/plans/cost-code-swap/closed-code-mark';
import { useProjectDescriptions } from '@features/plans/cost-code-swap/use-project-descriptions';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { sortBy } from '@lib/lists/sort-by';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { costCodeLabel } from '@records/cost-codes/cost-code-label';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { PlanCostCodePicker } from './plan-cost-code-picker';
import { removeCostCode } from './plan-cost-codes';

type Link = RecordOf<'job-production-plan-cost-code'>;

const labelOf = (link: Link) => costCodeLabel(link.costCode?.code, link.costCodeDescription);

export const CostCodesCard = observer(function CostCodesCard({ plan }: PlanEditorProps) {
  const parts = useService(PlanParts);
  const links = parts.costCodes(plan.id);
  useProjectDescriptions(plan);
  const segments = parts.segments(plan.id).value ?? [];
  const removeCostCodeTask = useTask({ policy: 'enqueue' }, (link: Link) =>
    toTheEnd(plan, () => removeCostCode(plan, link)),
  );

  return (
    <Card
      title="Cost codes"
      subtitle="What the time and tickets of this plan can be charged to."
      shouldAnimate={false}
    >
      <LoadedList
        aria-label="Cost codes"
        from={links}
        items={sortBy(links.value, labelOf)}
        empty={{ title: 'No cost codes yet', isCompact: true }}
      >
        {(link) => {
          const uses = segments.filter(({ costCodeId }) => costCodeId === link.costCodeId).length;

          return (
            <ListItem
              title={labelOf(link)}
              aside={
                <>
                  {uses > 0 && countOf(uses, 'segment')}
                  <ClosedCodeMark plan={plan} costCode={link.costCode} />
                </>
              }
              actions={
                <Btn
                  variant="ghost"
                  icon="times"
                  aria-label={`Remove ${labelOf(link)}`}
                  onClick={() => removeCostCodeTask.start(link)}
                />
              }
            />
          );
        }}
      </LoadedList>

      <CardBody>
        <PlanCostCodePicker
          label="Add a cost code"
          isLabelHidden
          blankLabel="Add a cost code"
          plan={plan}
          value={null}
          excludeCostCodesIds={compact(links.value?.map((link) => link.costCodeId))}
        />
      </CardBody>
    </Card>
  );
});
