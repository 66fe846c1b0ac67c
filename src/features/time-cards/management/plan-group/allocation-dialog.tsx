import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { all, failuresOf } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { loadPlanCostCodes } from '@features/plans/cost-code-swap/load-plan-cost-codes';
import { CostCodeAllocationEditor } from '@features/record-controls/cost-code-allocations/cost-code-allocation-editor';
import { CostCodeAllocationForm } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ManagedShift } from '../records/managed-shift';
import type { PlanGroupState } from './plan-group-state';

interface Props {
  group: PlanGroupState;
  /** Each change applies to the cards of all these shifts. */
  shifts: readonly ManagedShift[];
  onClose: () => void;
}

class Allocations extends ViewState<Props> {
  readonly loaded = computedTask(
    this,
    () => compact(this.props.shifts.map(({ timeCard }) => timeCard?.id)),
    function* (ids) {
      const [cards, plan] = yield* all([
        this.use(QueryAll).byIds('time-card', ids, { include: 'time-card-cost-code-allocation.time-card' }),
        this.use(Store).find('job-production-plan', this.props.group.plan.id),
      ]);
      const links = yield* loadPlanCostCodes(plan);
      const splits = compact(cards.map((card) => card.timeCardCostCodeAllocation));
      // The dialog shows one split for all cards. So a card that came later starts with the split of the others, if they agree.
      const [common, other] = uniqBy(splits, ({ details }) => JSON.stringify(details));

      return {
        costCodes: compact(links.map((link) => link.costCode)),
        forms: cards.map(
          (card) =>
            new CostCodeAllocationForm(this.app, {
              subjectModelName: 'time-card',
              subjectIds: [card.id],
              costCodeAllocation: card.timeCardCostCodeAllocation ?? (other ? null : common),
              nameOf: (id) => this.driverOf(id),
            }),
        ),
      };
    },
  );

  readonly validations: Validations = validations(this, () => ({
    forms: validates.inline(
      () =>
        this.forms.every((form) => form.details.length === 0 || form.isValid) ||
        'The shares must add up to 100%.',
    ),
  }));

  get forms(): readonly CostCodeAllocationForm[] {
    return this.loaded.value?.forms ?? [];
  }

  private driverOf(cardId: string): string {
    const shift = this.props.shifts.find(({ timeCard }) => timeCard?.id === cardId);
    return shift?.sellerOperationsContact?.name ?? 'No driver';
  }

  *save(): Flow {
    const failures = yield* failuresOf(
      this.forms.map((form) => (form.details.length > 0 ? form.saveTask : form.destroyTask).perform()),
    );
    this.props.group.reload(...this.props.shifts);

    if (failures.length > 0) throw new ServerError(errorObjectsOf(failures));
  }
}

export const AllocationDialog = observer(function AllocationDialog(props: Props) {
  const { group, shifts, onClose } = props;
  const allocations = useViewState(Allocations, props);
  const form = useForm({ model: allocations, relationLabels: { forms: 'Cost codes' }, afterSubmit: onClose });
  const hours = shifts.length === 1 ? shifts[0]?.timeCard?.ownHours : undefined;

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Allocate Cost Codes"
      description={joinPresent(
        [
          countOf(shifts.length, 'time card'),
          shifts.some(({ stage }) => stage === 'invoiced') &&
            'This also changes the subtotals of issued invoices.',
        ],
        '. ',
      )}
      onClose={onClose}
    >
      <Loaded from={allocations.loaded}>
        {(loaded) => (
          <CostCodeAllocationEditor
            {...loaded}
            customerId={group.plan.customerId}
            totalDurationMinutes={hours ? Math.round(hours * 60) : undefined}
          />
        )}
      </Loaded>
    </FormDialog>
  );
});
