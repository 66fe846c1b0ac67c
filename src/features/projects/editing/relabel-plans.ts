import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { changedValues } from '@data/records/changed-values';
import { countOf } from '@lib/text/pluralize';
import { isEmptyObject } from '@lib/values/objects';
import { FlashMessages } from '@platform/flash/flash-messages';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

type Project = RecordOf<'project'>;
type Plan = RecordOf<'job-production-plan'>;

/**
 * Gives a project's open plans its new number, developer and manager. Plans up to today keep the number, because their tickets
 * refer to it. Plans before today also keep their manager.
 */
export function* relabelPlans(
  project: Project,
  former: Pick<Project, 'number' | 'developerId' | 'projectManagerId'>,
): Flow {
  const { number, developerId, projectManagerId } = project;
  if (isEmptyObject(changedValues(project, former))) return;

  const plans = yield* project.use(QueryAll).perform('job-production-plan', {
    filter: { project: project.id, status: OPEN_STATUSES.text },
    include: 'project,developer,project-manager',
    only: ({ projectId }) => projectId === project.id,
  });
  const { today } = project.use(NavHierarchy);
  const hasFormerNumber = ({ jobNumber }: Plan) => number !== former.number && jobNumber === former.number;
  const hasTickets = ({ startOn }: Plan) => !!startOn && startOn <= today;
  const hasFormer = (plan: Plan, party: 'developerId' | 'projectManagerId') =>
    project[party] !== former[party] && plan[party] === former[party];
  const valuesFor = (plan: Plan) => ({
    ...(hasFormerNumber(plan) && !hasTickets(plan) && { jobNumber: number }),
    ...(hasFormer(plan, 'developerId') && { developerId }),
    ...(hasFormer(plan, 'projectManagerId') &&
      !(plan.startOn && plan.startOn < today) && { projectManagerId }),
  });

  const followers = plans.filter((plan) => !isEmptyObject(valuesFor(plan)));
  if (followers.length > 0 && (yield* trySave(followers, valuesFor)))
    project.use(FlashMessages).success(`${countOf(followers.length, 'plan')} of the project changed, too.`);

  if (former.number && plans.some((plan) => hasFormerNumber(plan) && hasTickets(plan)))
    project
      .use(FlashMessages)
      .warning(
        `Plans up to today keep the number ${former.number}, which their tickets have. If you copy one, correct the number in the copy.`,
        { sticky: true },
      );
}
