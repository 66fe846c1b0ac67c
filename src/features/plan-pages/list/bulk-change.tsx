import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { warningOfEarlyCompletion } from '@features/plans/summary/early-completion';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_PLAN } from '@features/plans/summary/summary-query';
import { statusAction } from '@lib/labels/status-labels';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { tellOfTrucksLeftOut } from '@records/plans/status/change-status';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import { PLAN_TRANSITIONS } from '@records/plans/status/plan-transitions';
import { statusOptions } from '@records/plans/status/status-options';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BulkStatusChangeSelector } from '@ui/filters/bulk-status-change-selector';
import { Confirm } from '@ui/overlays/confirm';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { observer } from 'mobx-react-lite';
import type { ListMode } from './list-mode';

/**
 * The statuses that need no further question. Others ask for a reason or call off trucks, so the user sets them on the plan's
 * page.
 */
const BULK_STATUSES = ['submitted', 'approved', 'complete'] as const;

type BulkStatus = (typeof BULK_STATUSES)[number];

interface Props {
  mode: ListMode;
  /** The visible plans. If a filter has hidden a ticked plan, it is not changed. */
  plans: readonly SummaryPlan[];
  onChanged: () => void;
}

export const BulkChange = observer(function BulkChange({ mode, plans, onChanged }: Props) {
  const [store, queryAll, sessionUser] = [useService(Store), useService(QueryAll), useService(SessionUser)];
  const confirm = useService(Confirm);
  const selected = mode.selection.among(plans);

  const changeTask = useTask(
    { policy: 'drop' },
    function* (chosen: readonly Seen<SummaryPlan>[], newStatus: BulkStatus) {
      const shown = asShown(chosen, ({ status }) => status);
      const message = newStatus === 'complete' && warningOfEarlyCompletion(store, chosen);
      const title = `Complete ${countOf(chosen.length, 'plan')}?`;
      if (message && !(yield* confirm.ask({ title, message, confirmLabel: 'Complete Anyway' }))) return;

      const hasChanged = yield* toTheEnd(store, function* () {
        const changed = yield* recheck(store, shown, {
          noun: 'plan',
          load: (ids) => queryAll.byIds(SUMMARY_PLAN, ids, { filter: OF_ANY_STATUS }),
          whyNot: ({ status }, before) => status !== before && status,
        });
        if (changed.length === 0) return false;

        const actions = changed.map(({ id }) =>
          store.create(PLAN_TRANSITIONS[newStatus].action, { jobProductionPlanId: id }),
        );
        yield* trySave(actions, {}, { successMessage: `${countOf(changed.length, 'plan')} ${newStatus}.` });

        // Refused plans stay ticked, so that the user can try them again.
        const accepted = changed.filter((_, index) => actions[index]?.id);
        mode.selection.untick(accepted);
        if (newStatus === 'approved')
          yield* tellOfTrucksLeftOut(
            store,
            accepted.map(({ id }) => id),
          );
        return true;
      });

      if (hasChanged) onChanged();
    },
  );

  const isAllowed = ({ status, plannerId }: Seen<SummaryPlan>, newStatus: BulkStatus) =>
    statusOptions({ status, plannerId, createdById: null }, sessionUser).some(
      ({ label }) => label === newStatus,
    );

  return (
    <>
      <SelectAllBox selection={mode.selection} items={plans} />

      <BulkStatusChangeSelector
        items={selected}
        groupByStatus="status"
        actionsFor={(items) =>
          BULK_STATUSES.filter((status) => items.every((plan) => isAllowed(plan, status))).map((value) => ({
            value,
            label: capitalize(value),
          }))
        }
      >
        {({ items, action }) => (
          <Btn
            variant="primary"
            isPending={changeTask.isRunning}
            onClick={() => changeTask.start(items, action as BulkStatus)}
          >
            {`${statusAction(action)} ${countOf(items.length, 'plan')}`}
          </Btn>
        )}
      </BulkStatusChangeSelector>
    </>
  );
});
