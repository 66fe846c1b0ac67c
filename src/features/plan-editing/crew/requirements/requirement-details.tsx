import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { CraftClassPicker } from '@features/record-controls/pickers/classification-pickers';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { MobilizationMethods } from '@records/equipment/mobilization-methods';
import { Btn } from '@ui/buttons/btn';
import { DateInput } from '@ui/dates/date-input';
import { TimeInput } from '@ui/dates/time-input';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { CrewRequirementForm } from '../crew-requirement-form';
import { type Requirement, requirementsOf } from '../plan-crew';
import { CostClassificationSelect } from './cost-classification-select';
import { CredentialRequirements } from './credential-requirements';
import type { CrewSection } from './crew-section';

interface Props<Of = Requirement> {
  section: CrewSection;
  requirement: Of;
}

/** Everything about a requirement but who fills it. Each change is saved at once. */
export const RequirementDetails = observer(function RequirementDetails({ section, requirement }: Props) {
  const methods = useService(MobilizationMethods).options;
  const { calculatedMobilizationMethod: usualMethod } = requirement;

  const craftClass = useAutosaveField(requirement, 'craftClassId', { label: 'Craft class' });
  const costClassification = useAutosaveField(requirement, 'projectCostClassificationId', {
    label: 'Cost classification',
  });

  return (
    <div className="grid gap-x-6 gap-y-4 border-t bg-sunken/60 p-gutter sm:grid-cols-2">
      <Timings requirement={requirement} />

      {requirement.crewType === 'laborer' ? (
        <>
          <CraftClassPicker {...craftClass} isClearable blankLabel="Any" />
          <CredentialRequirements requirement={requirement} customerId={section.props.plan.customerId} />
        </>
      ) : (
        <OperatorSelect section={section} requirement={requirement} />
      )}

      <Select<string>
        {...useAutosaveField(requirement, 'mobilizationMethod')}
        isClearable
        blankLabel={usualMethod ? `Default (${humanize(usualMethod)})` : 'Default'}
        options={keyOptions(methods, humanize)}
      />
      {(section.props.plan.projectId ?? requirement.projectCostClassificationId) && (
        <CostClassificationSelect
          {...costClassification}
          section={section}
          suggestFor={requirement.classificationName}
          selectedLabel={requirement.projectCostClassification?.name}
        />
      )}

      <TextArea {...useAutosaveField(requirement, 'note')} rows={2} className="col-span-full" />
      <Switch
        {...useAutosaveField(requirement, 'isValidatingOverlapping', { label: 'Refuse double bookings' })}
      />
    </div>
  );
});

const Timings = observer(function Timings({ requirement }: { requirement: Requirement }) {
  const timeZoneId = requirement.timeZoneId ?? DEFAULT_TIME_ZONE_ID;
  const newForm = () => new CrewRequirementForm(requirement.app, requirement);
  const save = (form: CrewRequirementForm) => form.saveTask.perform({ throwErrors: true });

  const day = useAutosave({
    label: 'Day',
    value: requirement.startOnEffective,
    save: (startOn) => startOn && save(newForm().setStartOn(startOn)),
  });
  const start = useAutosave({
    label: 'Start',
    value: requirement.startAt ?? requirement.startAtEffective,
    save: (startAt) => startAt && save(newForm().setStartAt(startAt)),
  });
  const end = useAutosave({
    label: 'End',
    value: requirement.endAt ?? requirement.endAtEffective,
    save: (endAt) => save(newForm().setEndAt(endAt)),
  });

  const resetTimings = () =>
    newForm().stage({ startAt: null, endAt: null }).saveTask.start({ throwErrors: true });

  return (
    <div className="col-span-full flex flex-wrap items-start gap-x-6 gap-y-3">
      <DateInput {...day} />
      <TimeInput {...start} timeZoneId={timeZoneId} />
      <TimeInput {...end} timeZoneId={timeZoneId} />
      {(requirement.startAt ?? requirement.endAt) && (
        <Btn variant="ghost" className="self-end" onClick={resetTimings}>
          Use the Plan's Times
        </Btn>
      )}
    </div>
  );
});

const OperatorSelect = observer(function OperatorSelect({
  section,
  requirement,
}: Props<RecordOf<'equipment-requirement'>>) {
  const options = idOptions(requirementsOf(section.props.plan, 'labor'), (labor) =>
    joinPresent([labor.classificationName, labor.resource?.nickname ?? 'Unassigned'], ' · '),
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
