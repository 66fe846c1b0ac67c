import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { requestRebuild } from '@features/projects/actuals/request-rebuild';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { PlannedItem } from './planning-figures';

/** The server rebuilds after it has answered. */
const REBUILD_MS = 2000;

export const RebuildActualsButton = observer(function RebuildActualsButton({
  items,
}: {
  items: readonly PlannedItem[];
}) {
  const queryAll = useService(QueryAll);
  const figures = useService(ProjectFigures);

  const rebuildTask = useTask(function* () {
    yield* requestRebuild(items);
    yield* sleep(REBUILD_MS);
    yield* queryAll.perform('job-production-plan-project-phase-revenue-item', {
      filter: { id: items.map(({ id }) => id).join(',') },
      include: 'project-phase-revenue-item-actuals',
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
