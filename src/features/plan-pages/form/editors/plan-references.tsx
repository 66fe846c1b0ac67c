import { DeveloperReferences } from '@features/organizations/developers/references/developer-references';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { observer } from 'mobx-react-lite';

export const PlanReferences = observer(function PlanReferences({ plan }: PlanEditorProps) {
  return (
    <DeveloperReferences
      subjectType="job-production-plan"
      subjectId={plan.id}
      developerId={plan.developerId}
    />
  );
});
