import type { RecordOf } from '@core/store/record-types';
import { RequirementMovements } from '@features/plan-crew/movements/requirement-movements';
import { joinPresent } from '@lib/text/join';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { CrewRequirementForm } from '../crew-requirement-form';
import { type Requirement, requirementsOf } from '../plan-crew';
import { CredentialRequirements } from './credential-requirements';
import type { CrewSection } from './crew-section';
import { REQUIREMENT_LABELS as LABELS, RequirementFields } from './requirement-fields';

interface Props<Of = Requirement> {
  section: CrewSection;
  requirement: Of;
}

/** Edits everything about a requirement, except who fills it. Each change is saved at once. */
export const RequirementDetails = observer(function RequirementDetails({ section, requirement }: Props) {
  const newForm = () => new CrewRequirementForm(requirement.app, requirement);
  const save = (form: CrewRequirementForm) => form.saveTask.perform({ throwErrors: true });
  const saved = newForm();

  const fields = {
    startAt: useAutosave({
      label: LABELS.startAt,
      subject: requirement,
      value: saved.startAt,
      save: (at) => at && save(newForm().setStartAt(at)),
    }),
    endAt: useAutosave({
      label: LABELS.endAt,
      subject: requirement,
      value: saved.endAt,
      save: (at) => save(newForm().setEndAt(at)),
    }),
    craftClassId: useAutosaveField(requirement, 'craftClassId', { label: LABELS.craftClassId }),
    mobilizationMethod: useAutosaveField(requirement, 'mobilizationMethod', {
      label: LABELS.mobilizationMethod,
    }),
    projectCostClassificationId: useAutosaveField(requirement, 'projectCostClassificationId', {
      label: LABELS.projectCostClassificationId,
    }),
    note: useAutosaveField(requirement, 'note', { label: LABELS.note }),
    isValidatingOverlapping: useAutosaveField(requirement, 'isValidatingOverlapping', {
      label: LABELS.isValidatingOverlapping,
    }),
  };

  const branchId = section.props.plan.customer?.brokerId;
  const resetTimings = () => newForm().resetTimings().saveTask.start({ throwErrors: true });

  return (
    <div className="border-t bg-sunken/60 p-gutter">
      <RequirementFields
        choices={section}
        requirement={requirement}
        fields={fields}
        onResetTimings={saved.hasOwnTimings ? resetTimings : undefined}
      >
        {requirement.crewType === 'labor' ? (
          <CredentialRequirements requirement={requirement} customerId={section.props.plan.customerId} />
        ) : (
          <OperatorSelect section={section} requirement={requirement} />
        )}
      </RequirementFields>

      {requirement.crewType === 'equipment' && branchId && (
        <RequirementMovements {...{ requirement, branchId }} />
      )}
    </div>
  );
});

const OperatorSelect = observer(function OperatorSelect({
  section,
  requirement,
}: Props<RecordOf<'equipment-requirement'>>) {
  const options = idOptions(requirementsOf(section.props.plan, 'labor'), (labor) =>
    joinPresent(
      [labor.classificationName, labor.resourceId ? labor.resource?.nickname : 'Unassigned'],
      ' · ',
    ),
  );

  return (
    <Select<string>
      label="Operator"
      isClearable
      blankLabel="None"
      options={options}
      value={requirement.laborRequirementId}
      onChange={(id) => section.assignLaborRequirementTask.start(requirement, id)}
    />
  );
});
