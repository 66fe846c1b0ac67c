import { ServerError } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatCurrency } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { CardBody } from '@ui/cards/card';
import { draftOf } from '@ui/forms/draft';
import { fieldLabel } from '@ui/forms/field-label';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type Cost = RecordOf<'plan-labor-equipment-cost'>;

interface PlanOfCost {
  plan: RecordOf<'job-production-plan'>;
}

/** Loads the plan's record of these costs. A plan has at most one. */
function* loadCosts(plan: PlanOfCost['plan']): Flow<readonly Cost[]> {
  return yield* plan.use(QueryAll).perform('plan-labor-equipment-cost', {
    filter: { 'job-production-plan': plan.id },
    include: 'job-production-plan',
    only: ({ jobProductionPlanId }) => jobProductionPlanId === plan.id,
  });
}

/** Edits what a plan's crew and machines have cost. */
export const LaborEquipmentCost = observer(function LaborEquipmentCost({ plan }: PlanOfCost) {
  const [created, setCreated] = useState<Cost>();
  const costs = useComputedTask(plan, loadCosts);

  return (
    <CardBody>
      <Loaded from={costs}>
        {([stored]) => {
          const cost = stored ?? created;

          return <CostForm key={cost?.id} {...{ plan, cost }} afterSave={setCreated} />;
        }}
      </Loaded>
    </CardBody>
  );
});

interface DraftProps extends PlanOfCost {
  cost: Cost | undefined;
}

/** The record also checks fields of its plan. Their labels are those of the plan's form, so that the user can find them there. */
const LABELS_IN_PLAN: Readonly<Record<string, string>> = {
  rawJobNumber: 'The plan’s job numbers on tickets',
  jobProductionPlanStartTime: 'The plan’s start time',
  jobProductionPlanStatus: 'The plan’s status',
};

const AMOUNT = validates.number({ gte: 0, allowBlank: true });
const FIELDS = ['crewSize', 'laborHours', 'laborCost', 'equipmentHours', 'equipmentCost'] as const;

const totalOf = ({
  laborCost,
  equipmentCost,
}: {
  laborCost?: Maybe<number>;
  equipmentCost?: Maybe<number>;
}) => (laborCost ?? 0) + (equipmentCost ?? 0);

class CostDraft extends draftOf('plan-labor-equipment-cost', FIELDS, {
  from: ({ cost }: DraftProps) => cost,
}) {
  readonly isNew = !this.props.cost;

  readonly validations: Validations = validations(this, () => ({
    crewSize: AMOUNT,
    laborHours: AMOUNT,
    laborCost: AMOUNT,
    equipmentHours: AMOUNT,
    equipmentCost: AMOUNT,
  }));

  get total(): number {
    return totalOf(this);
  }

  *save(): Flow<Cost> {
    const { plan } = this.props;
    // The record's rules demand a planner, and see only one that is loaded.
    yield* plan.load('planner');
    // Reads the record again, because the total includes what a colleague has entered meanwhile.
    const [stored] = yield* loadCosts(plan);
    const cost = stored ?? this.use(Store).create('plan-labor-equipment-cost', { jobProductionPlan: plan });

    const problems = cost.validations.errors.map(({ attribute, message }) => ({
      detail: `${LABELS_IN_PLAN[attribute] ?? fieldLabel(attribute)}: ${message}`,
    }));
    if (problems.length > 0) {
      if (cost.isNew) cost.rollback();
      throw new ServerError(problems);
    }

    const { laborCost, equipmentCost } = cost;
    const changes = this.changesTo(cost);
    return yield* saveValues(cost, {
      ...changes,
      totalCost: totalOf({ laborCost, equipmentCost, ...changes }),
    });
  }
}

const CostForm = observer(function CostForm({
  afterSave,
  ...props
}: DraftProps & { afterSave: (saved: Cost) => void }) {
  const flashMessages = useService(FlashMessages);
  const model = useViewState(CostDraft, props);
  const form = useForm({
    model,
    submit: () => model.save(),
    afterSubmit(_, saved) {
      flashMessages.success('The cost was saved.');
      afterSave(saved);
    },
  });

  return (
    <Form form={form} label="Labor and equipment cost" submitLabel="Save">
      <FormGrid>
        <NumberInput {...form.field('laborHours')} suffix="hours" />
        <NumberInput {...form.field('laborCost')} prefix="$" />
        <NumberInput {...form.field('equipmentHours')} suffix="hours" />
        <NumberInput {...form.field('equipmentCost')} prefix="$" />
        <NumberInput {...form.field('crewSize')} suffix="people" />
      </FormGrid>
      <output className="tabular-nums">Total {formatCurrency(model.total)}</output>
    </Form>
  );
});
