import { useViewState } from '@core/views/use-view-state';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { DayChoice } from './day-choice';
import { DayChoiceInput } from './day-choice-input';
import { PlanDuplication, type PlanDuplicationProps } from './plan-duplication';

const PARTS = [
  ['skipJobScheduleShifts', 'Trucker shifts'],
  ['skipJobProductionPlanSegments', 'Segments'],
  ['skipLaborRequirementsResource', 'Assigned crew members'],
  ['skipEquipmentRequirementsResource', 'Assigned equipment'],
] as const;

export const DuplicationForm = observer(function DuplicationForm(props: PlanDuplicationProps) {
  const { duplication } = props;
  const days = useViewState(DayChoice, { initialDay: duplication.startOn });
  const state = useViewState(PlanDuplication, { ...props, days });

  const { failedDays, saveDuplicatedPlanTask: saveTask, selectedJobProductionPlanTemplate: template } = state;
  const loads = [state.fetchJobProductionPlanTemplatesTask, state.fetchSelectedJobProductionPlanTemplateTask];
  const dayCount = days.effectiveSelectedDays.length;

  return (
    <>
      <ServerErrors
        errors={loads.flatMap((load) => load.errors)}
        onRetry={() => loads.forEach((load) => load.retry())}
      />

      <Card title="What to copy">
        <CardBody className="flex flex-col gap-4">
          <Select
            label="Plan or template"
            hint={template?.summary}
            isLoading={loads.some((load) => load.isLoading)}
            options={state.jobProductionPlanTemplateOptions.map((option) => ({
              value: option.id,
              label: option.label,
              description: option.summary,
            }))}
            value={props.templateId || null}
            onChange={props.onTemplateChange}
          />

          <fieldset aria-label="Copied with it" className="grid gap-2 sm:grid-cols-2">
            {PARTS.map(([flag, label]) => (
              <Checkbox
                key={flag}
                label={label}
                value={!duplication[flag]}
                onChange={(isOn) => (duplication[flag] = !isOn)}
              />
            ))}
          </fieldset>
        </CardBody>
      </Card>

      <Card title="To which days">
        <CardBody>
          <DayChoiceInput choice={days} job={template} />
        </CardBody>
      </Card>

      <ServerErrors
        heading={`Not copied to ${failedDays.map((day) => formatDay(day, 'MMM D')).join(', ')}`}
        errors={state.serverErrors}
      />

      <div className="flex justify-end gap-2 max-sm:flex-col-reverse">
        {failedDays.length > 0 && state.isCopyingAssignments && (
          <Btn onClick={state.duplicateWithoutCopyAssignments}>Duplicate Without Assignments</Btn>
        )}
        <Btn
          variant="primary"
          isDisabled={!template || dayCount === 0}
          isPending={saveTask.isRunning}
          onClick={saveTask.start}
        >
          {dayCount > 1 ? `Duplicate to ${countOf(dayCount, 'Day')}` : 'Duplicate'}
        </Btn>
      </div>
    </>
  );
});
