import { QualityControlClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import type { FormController } from '@ui/forms/form-controller';
import { Checkbox } from '@ui/inputs/checkbox';
import { FieldSet } from '@ui/inputs/field-set';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import type { ReactNode } from 'react';
import { CHANGE_KINDS, type ChangeName } from './change-kinds';
import type { ChangeSetDraft } from './change-set-draft';
import type { ChangeSetOptions, Choices } from './change-set-options';
import { ChoiceSelect } from './choice-selects';

export interface DraftFormProps {
  form: Pick<FormController<ChangeSetDraft>, 'field' | 'model'>;
  customerId: string;
}

type Editor = (props: DraftFormProps) => ReactNode;
type Loader = (options: ChangeSetOptions, customerId: string) => Choices;

const LOCKS = [
  { value: true, label: 'Lock' },
  { value: false, label: 'Unlock' },
];

function replacement(
  kind: 'inspector' | 'materialSite' | 'materialType' | 'costCode',
  loadOld: Loader,
  loadNew: Loader,
): Editor {
  const [oldField, newField] = CHANGE_KINDS[kind].fields;
  const noun = CHANGE_KINDS[kind].label.toLowerCase();

  return function Replacement({ form, customerId }) {
    return (
      <>
        <ChoiceSelect
          {...form.field(oldField, { label: `Old ${noun}` })}
          load={(options) => loadOld(options, customerId)}
        />
        <ChoiceSelect
          {...form.field(newField, { label: `New ${noun}` })}
          load={(options) => loadNew(options, customerId)}
        />
      </>
    );
  };
}

/** The inputs of each kind of change. Call them in an `observer`. */
export const CHANGE_EDITORS: Record<ChangeName, Editor> = {
  startOn: ({ form }) => (
    <>
      <NumberInput
        {...form.field('changeNewDaysOffset', { label: 'Move by' })}
        suffix="days"
        hint="A negative number moves the plans earlier."
        allowsNegative
      />
      <FieldSet label="Weekends" layoutClassName="min-h-control items-center gap-x-5">
        <Checkbox {...form.field('changeNewOffsetSkipSaturdays', { label: 'Skip Saturdays' })} />
        <Checkbox {...form.field('changeNewOffsetSkipSundays', { label: 'Skip Sundays' })} />
      </FieldSet>
    </>
  ),

  jobNumber: ({ form }) => <TextInput {...form.field('changeJobNumberNew', { label: 'New job number' })} />,

  status: ({ form }) => (
    <ChoiceSelect
      {...form.field('changeNewStatus', { label: 'New status' })}
      load={(options) => options.newStatuses()}
    />
  ),

  planner: ({ form, customerId }) => (
    <>
      <Checkbox
        {...form.field('changeNewPlannerNullify', { label: 'Remove the planner' })}
        className="col-span-full"
      />
      {!form.model.changeNewPlannerNullify && (
        <ChoiceSelect
          {...form.field('changeNewPlannerId', { label: 'New planner' })}
          load={(options) => options.planners(customerId)}
        />
      )}
    </>
  ),

  inspector: replacement(
    'inspector',
    (options) => options.oldInspectors(),
    (options) => options.newInspectors(),
  ),
  materialSite: replacement(
    'materialSite',
    (options, id) => options.onPlans(id, 'material_site'),
    (options, id) => options.materialSites(id),
  ),
  materialType: replacement(
    'materialType',
    (options, id) => options.onPlans(id, 'material_type'),
    (options, id) => options.materialTypes(id),
  ),
  costCode: replacement(
    'costCode',
    (options, id) => options.onPlans(id, 'cost_code'),
    (options, id) => options.costCodes(id),
  ),

  qualityControl: ({ form }) => {
    const [oldField, newField] = CHANGE_KINDS.qualityControl.fields;

    return (
      <>
        <QualityControlClassificationPicker {...form.field(oldField, { label: 'Old classification' })} />
        <QualityControlClassificationPicker {...form.field(newField, { label: 'New classification' })} />
      </>
    );
  },

  scheduleLock: ({ form }) => (
    <SegmentedInput<boolean>
      {...form.field('changeNewIsScheduleLocked', { label: 'Schedules' })}
      options={LOCKS}
    />
  ),
};
