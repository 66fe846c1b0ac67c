import { all } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { loadRequirements, RESOURCE_TYPES } from '@features/plan-crew/crew/plan-crew';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { ScheduleChangeDialog } from '@features/plans/schedule-change/schedule-change-dialog';
import { Btn } from '@ui/buttons/btn';
import { FieldLayout } from '@ui/inputs/field';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useState } from 'react';

type Props = PlanEditorProps &
  Pick<ComponentProps<typeof ScheduleChangeDialog>, 'startAt'> &
  Pick<ComponentProps<typeof Btn>, 'icon' | 'aria-label' | 'children'>;

/** Opens the dialog that moves a plan with its shifts and its crew. */
export const ScheduleChangeBtn = observer(function ScheduleChangeBtn({ plan, startAt, ...button }: Props) {
  const [isOpen, setIsOpen] = useState(false);

  // Only the crew is loaded here, because the dialog reloads the plan and its shifts itself.
  const reloadCrewTask = useTask(function* () {
    yield* all(RESOURCE_TYPES.map((resourceType) => loadRequirements(plan, resourceType)));
  });

  return (
    <>
      <Btn size="sm" {...button} onClick={() => setIsOpen(true)} />

      {isOpen && (
        <FieldLayout value="stacked">
          <ScheduleChangeDialog
            plan={plan}
            startAt={startAt}
            afterChange={() => reloadCrewTask.start()}
            onClose={() => setIsOpen(false)}
          />
        </FieldLayout>
      )}
    </>
  );
});
