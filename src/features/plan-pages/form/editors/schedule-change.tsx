import { ScheduleChangeBtn } from '@features/plan-editing/schedule/schedule-change-btn';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { FieldSet } from '@ui/inputs/field-set';
import { observer } from 'mobx-react-lite';

export const ScheduleChange = observer(function ScheduleChange({ plan }: PlanEditorProps) {
  return (
    <FieldSet
      label="Move the whole day"
      hint="Takes the shifts and the crew along."
      layoutClassName="sm:justify-end"
    >
      <ScheduleChangeBtn plan={plan} icon="calendar-clock">
        Change Schedule
      </ScheduleChangeBtn>
    </FieldSet>
  );
});
