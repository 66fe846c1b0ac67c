import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Plan, PlanEditorProps } from '@features/plans/editor/plan-editor';
import { Btn } from '@ui/buttons/btn';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { observer } from 'mobx-react-lite';
import { TeamMemberSelect } from './team-member-select';

const LOOKUP_PAUSE_MS = 2000;

export const ProjectManager = observer(function ProjectManager({ plan }: PlanEditorProps) {
  const field = useAutosaveField(plan, 'projectManagerId');
  const previous = usePreviousProjectManager(plan);

  const suggestion = previous && previous.id !== field.value && (
    <span className="flex flex-wrap items-center gap-x-2 wrap-anywhere">
      {previous.name} managed the latest plan with this job number.
      <Btn
        size="sm"
        onClick={() => {
          field.onChange(previous.id);
          field.onCommit?.();
        }}
      >
        Use Again
      </Btn>
    </span>
  );

  return <TeamMemberSelect {...field} hint={suggestion} customerId={plan.customerId} isClearable />;
});

function usePreviousProjectManager(plan: Plan) {
  const queryAll = useService(QueryAll);

  const lookup = useComputedTask([plan.jobNumber, plan.customerId], function* ([jobNumber, customer]) {
    if (!jobNumber || !customer) return null;

    yield* sleep(LOOKUP_PAUSE_MS);

    // Loads two plans, because the newest one is often the plan that the user is editing.
    const newest = yield* queryAll.perform('job-production-plan', {
      filter: { jobNumber, customer },
      sort: '-created-at',
      include: 'project-manager',
      page: { limit: 2 },
      loadSinglePage: true,
    });
    return newest.find((other) => other !== plan)?.projectManager;
  });

  return lookup.current.value;
}
