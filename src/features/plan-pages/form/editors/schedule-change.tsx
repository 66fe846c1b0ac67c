import { all } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { loadRequirements, RESOURCE_TYPES } from '@features/plan-editing/crew/plan-crew';
import type { Plan, PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { ScheduleChangeDialog } from '@features/plans/schedule-change/schedule-change-dialog';
import { Btn } from '@ui/buttons/btn';
import { FieldLayout } from '@ui/inputs/field';
import { FieldSet } from '@ui/inputs/field-set';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const MOVABLE_STATUSES = new Set(['editing', 'submitted', 'rejected', 'approved']);

export function canChangeSchedule(plan: Plan): boolean {
  return (
    !plan.isTemplate && !plan.isScheduleLocked && !!plan.startTime && MOVABLE_STATUSES.has(plan.status ?? '')
  );
}

export const ScheduleChange = observer(function ScheduleChange({ plan }: PlanEditorProps) {
  const [showScheduleChange, setShowScheduleChange] = useState(false);

  // The dialog reloads the plan and its shifts itself.
  const reloadCrewTask = useTask(function* () {
    yield* all(RESOURCE_TYPES.map((resourceType) => loadRequirements(plan, resourceType)));
  });

  return (
    <>
      <FieldSet
        label="Move the whole day"
        hint="Takes the shifts and the crew along."
        layoutClassName="sm:justify-end"
      >
        <Btn size="sm" icon="calendar-clock" onClick={() => setShowScheduleChange(true)}>
          Change Schedule
        </Btn>
      </FieldSet>

      {showScheduleChange && (
        <FieldLayout value="stacked">
          <ScheduleChangeDialog
            plan={plan}
            afterChange={() => reloadCrewTask.start()}
            onClose={() => setShowScheduleChange(false)}
          />
        </FieldLayout>
      )}
    </>
  );
});
