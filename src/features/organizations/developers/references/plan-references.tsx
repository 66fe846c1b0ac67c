import type { PlanEditorProps } from '@features/plan-editing/form/plan-editor';
import { observer } from 'mobx-react-lite';
import { DeveloperReferences } from './developer-references';

export const PlanReferences = observer(function PlanReferences({ plan }: PlanEditorProps) {
  return (
    <DeveloperReferences
      subjectType="job-production-plan"
      subjectId={plan.id}
      developerId={plan.developerId}
    />
  );
});
