import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { CrewRoster } from '@features/plans/roster/crew-roster';
import type { ReadOnlyRequirement } from '@features/plans/roster/read-only-crew';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CrewRequirementDialog } from './requirements/crew-requirement-dialog';

/** The crew on a plan's page. Users who may change the plan can replace one person or machine without opening its form. */
export const EditableRoster = observer(function EditableRoster({ plan }: PlanEditorProps) {
  const summary = useService(JobProductionPlanSummaryService);
  const [edited, setEdited] = useState<ReadOnlyRequirement | null>(null);

  return (
    <>
      <CrewRoster plan={plan} onEdit={plan.meta.current_user_can_update ? setEdited : undefined} />

      {edited && (
        <CrewRequirementDialog
          plan={plan}
          resourceType={edited.crewType}
          requirementId={edited.id}
          afterSave={() => summary.fetchJobProductionPlanReadOnlyCrewRequirementsTask.start(plan.id)}
          onClose={() => setEdited(null)}
        />
      )}
    </>
  );
});
