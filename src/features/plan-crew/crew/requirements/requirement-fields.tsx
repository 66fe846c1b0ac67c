import { useService } from '@core/services/use-service';
import { CraftClassPicker } from '@features/record-controls/pickers/classification-pickers';
import { formatKey } from '@lib/labels/key-labels';
import { MobilizationMethods } from '@records/equipment/mobilization-methods';
import { expectedStartAt } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { TimeInput } from '@ui/dates/time-input';
import type { InputProps } from '@ui/inputs/input-props';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Requirement } from '../plan-crew';
import { CostClassificationSelect } from './cost-classification-select';
import type { CrewChoices } from './crew-choices';

type Choice = InputProps<string, string | null>;

export const REQUIREMENT_LABELS = {
  startAt: 'Start',
  endAt: 'End',
  craftClassId: 'Craft class',
  mobilizationMethod: 'Mobilization method',
  projectCostClassificationId: 'Cost classification',
  note: 'Note',
  isValidatingOverlapping: 'Refuse double bookings',
};

interface Props {
  choices: CrewChoices;
  requirement: Requirement;
  /** The fields, with their values. The caller decides whether each change is saved at once, or all of them together. */
  fields: {
    startAt: InputProps<Date>;
    endAt: InputProps<Date>;
    craftClassId: Choice;
    mobilizationMethod: Choice;
    projectCostClassificationId: Choice;
    note: InputProps<string>;
    isValidatingOverlapping: InputProps<boolean>;
  };
  /** Removes the requirement's own times. Leave this out if it has none. */
  onResetTimings?: () => void;
  /** Further fields, after the times. */
  children?: ReactNode;
}

export const RequirementFields = observer(function RequirementFields(props: Props) {
  const { choices, requirement, fields, onResetTimings, children } = props;
  const { plan } = choices.props;
  const { calculatedMobilizationMethod: usualMethod } = requirement;

  const methods = useService(MobilizationMethods);
  const timeZoneId = requirement.timeZoneId ?? zoneOf(plan);
  const StartInput = plan.isTemplateOnly ? TimeInput : DateTimeInput;

  return (
    <div className="grid gap-x-6 gap-y-4 sm:grid-cols-2">
      <div className="col-span-full flex flex-wrap items-start gap-x-6 gap-y-3">
        <StartInput
          {...fields.startAt}
          timeZoneId={timeZoneId}
          near={plan.jobSiteStartAt ?? expectedStartAt(plan)}
        />
        <TimeInput {...fields.endAt} timeZoneId={timeZoneId} since={fields.startAt.value} />
        {onResetTimings && (
          <Btn variant="ghost" className="self-end" onClick={onResetTimings}>
            Use the Plan's Times
          </Btn>
        )}
      </div>

      {requirement.crewType === 'labor' && (
        <CraftClassPicker {...fields.craftClassId} isClearable blankLabel="Any" />
      )}
      {children}

      <Select<string>
        {...fields.mobilizationMethod}
        {...loadingProps(methods.metadata)}
        isClearable
        blankLabel={usualMethod ? `Default (${formatKey(usualMethod)})` : 'Default'}
        options={keyOptions(methods.options)}
      />
      {(plan.projectId ?? requirement.projectCostClassificationId) && (
        <CostClassificationSelect
          {...fields.projectCostClassificationId}
          choices={choices}
          suggestFor={requirement.classificationName}
          selectedLabel={requirement.projectCostClassification?.name}
        />
      )}

      <TextArea {...fields.note} rows={2} className="col-span-full" />
      <Switch {...fields.isValidatingOverlapping} />
    </div>
  );
});
