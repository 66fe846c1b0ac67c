import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { CardBody } from '@ui/cards/card';
import { LoadedItems } from '@ui/states/loaded-items';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';

/** Shows the server's latest recap of a plan. The screen around it shows the plan's comments. */
export const PlanRecap = observer(function PlanRecap({ planId }: { planId: string }) {
  const store = useService(Store);

  const recaps = useComputedTask(planId, (plan) =>
    store.query('job-production-plan-recap', {
      filter: { plan },
      sort: '-created-at',
      page: { limit: 1 },
    }),
  );

  return (
    <LoadedItems from={recaps} empty={{ title: 'No recap has been written yet', isCompact: true }}>
      {([recap]) => (
        <CardBody>
          <Markdown text={recap?.markdown} />
        </CardBody>
      )}
    </LoadedItems>
  );
});
