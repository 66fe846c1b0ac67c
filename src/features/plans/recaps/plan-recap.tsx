import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { commentsOnPlan, fetchPlanComments } from '@features/plans/activity/plan-comments';
import { sortBy } from '@lib/lists/sort-by';
import { CardBody } from '@ui/cards/card';
import { Loaded } from '@ui/states/loaded';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';

/** The server's latest account of a finished day, and what people said about it. */
export const PlanRecap = observer(function PlanRecap({ planId }: { planId: string }) {
  const store = useService(Store);

  const loaded = useComputedTask(planId, function* (plan) {
    return yield* all({
      recaps: store.query('job-production-plan-recap', {
        filter: { plan },
        sort: '-created-at',
        page: { limit: 1 },
      }),
      comments: fetchPlanComments(store, plan),
    });
  });

  const comments = sortBy(commentsOnPlan(store.peekAll('comment'), planId), 'createdAt');

  return (
    <Loaded from={loaded}>
      {({ recaps: [recap] }) => (
        <CardBody className="grid grid-cols-1 gap-4">
          {recap ? (
            <Markdown text={recap.markdown} />
          ) : (
            <p className="text-ink-muted">No recap has been written yet.</p>
          )}

          {comments.map(({ id, body, createdBy }) => (
            <figure key={id} className="border-l-2 border-line-strong pl-3">
              <Markdown text={body} keepLineBreaks />
              <figcaption className="text-xs text-ink-subtle">{createdBy?.name}</figcaption>
            </figure>
          ))}
        </CardBody>
      )}
    </Loaded>
  );
});
