import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { BulkRun } from '@data/persistence/bulk-run';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { CREW_PLAN, type CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { countOf } from '@lib/text/pluralize';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import { ServerErrors } from '@ui/errors/server-errors';
import { followUp } from '@ui/forms/follow-up';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useState } from 'react';
import { useCrewBoard } from '../board-context';

interface Props {
  title: string;
  selected: readonly CrewPlan[];
  /** The plans that will be changed. This may be only some of the selected ones. */
  plans: readonly CrewPlan[];
  /** Says why no plan can be changed, or what the user still has to choose. */
  missing?: string | false;
  /**
   * What the user has chosen to change, such as "jobNumber". Another choice clears the refusals. Otherwise, it would change only
   * the refused plans.
   */
  subject?: string | null;
  change: (plan: CrewPlan) => Flow<unknown>;
  onClose: () => void;
  children: ReactNode;
}

/** Changes the selected plans. If some are refused, it stays open and shows the reasons. */
export const BulkDialog = observer(function BulkDialog(props: Props) {
  const { title, selected, plans, missing, subject, change, onClose, children } = props;
  const board = useCrewBoard();
  const store = useService(Store);
  const [run] = useState(() => new BulkRun<CrewPlan>(store));
  const [seen] = useState(() => asShown(selected, ({ startOn, status }) => ({ startOn, status })));
  const refused = [...run.refusals.keys()];
  useEffect(() => run.refusals.clear(), [run, subject]);

  const applyTask = useTask({ policy: 'drop' }, function* () {
    if (missing) return;

    // Another try changes only the refused plans.
    const wanted = refused.length > 0 ? plans.filter((plan) => refused.includes(plan)) : plans;

    // The change goes on if the user leaves the board. Otherwise, only some of the plans would have it.
    yield* toTheEnd(store, function* () {
      const shown = new Map(wanted.map(({ id }) => [id, seen.get(id)]));
      const open = yield* recheck(store, shown, {
        noun: 'plan',
        *load(ids): Flow<CrewPlan[]> {
          // Loads the crews again, so that a place that a colleague has just filled is not filled twice.
          yield* board.requirements.reloadForPlans(ids);
          return yield* store.use(QueryAll).byIds(CREW_PLAN, ids, { filter: OF_ANY_STATUS });
        },
        whyNot: ({ startOn, status }, before) =>
          status !== before?.status ? status : startOn !== before?.startOn && 'on another day',
      });

      // `recheck` has left out plans that a colleague has changed, and told the user so. Their earlier refusals go.
      for (const plan of wanted) if (!open.includes(plan)) run.refusals.delete(plan);
      yield* run.change(open, change);
      if (board.isDestroyed) run.throwRefusals(({ label }) => label);
    });

    yield* followUp(board, () => board.plans.reloadPlans(wanted.map(({ id }) => id)));
    if (run.refusals.size === 0) onClose();
  });

  return (
    <Dialog
      title={title}
      description={missing || `${countOf(refused.length || plans.length, 'plan')} to change`}
      staysOpen={applyTask.isRunning}
      onClose={onClose}
      actions={
        <ApplyBtn
          variant="primary"
          isDisabled={plans.length === 0}
          isPending={applyTask.isRunning}
          onClick={applyTask.start}
        >
          {refused.length > 0 ? 'Try Again' : 'Apply'}
        </ApplyBtn>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        {children}
        {[...run.refusals].map(([plan, errors]) => (
          <ServerErrors key={plan.id} heading={plan.label} errors={errors} />
        ))}
      </div>
    </Dialog>
  );
});
