import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { rebuildActuals } from '@features/projects/actuals/rebuild-actuals';
import type { RevenueItem } from '@features/projects/estimates/estimate-parent';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { actualAmountMeta } from '@records/project-items/actual-amounts';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { PlannedItem } from './planning-figures';

interface Props {
  /** The revenue item to which `items` belong. It reloads after the rebuild. */
  revenueItem: RevenueItem;
  items: readonly PlannedItem[];
}

export const RebuildActualsButton = observer(function RebuildActualsButton({ revenueItem, items }: Props) {
  const queryAll = useService(QueryAll);
  const figures = useService(ProjectFigures);

  const rebuildTask = useTask(function* () {
    yield* rebuildActuals(items);
    yield* queryAll.perform('job-production-plan-project-phase-revenue-item', {
      filter: { id: items.map(({ id }) => id).join(',') },
      include: 'project-phase-revenue-item-actuals',
    });
    yield* revenueItem.reload({
      include: 'project-phase-revenue-items.project-phase-revenue-item-actuals',
      meta: actualAmountMeta('project-revenue-item'),
    });
    figures.actualsChanged();
  });

  return (
    <Btn
      size="sm"
      icon="refresh"
      isPending={rebuildTask.isRunning}
      isDisabled={items.length === 0}
      onClick={() => rebuildTask.start()}
    >
      Rebuild Actuals
    </Btn>
  );
});
