import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { countOf } from '@lib/text/pluralize';
import { isEmptyObject } from '@lib/values/objects';
import { FlashMessages } from '@platform/flash/flash-messages';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

type Project = RecordOf<'project'>;

/**
 * Plans have the number and the developer of their project. Those that are done keep them. A plan whose day has come keeps its
 * number, too, since its tickets bear that and find their plan by it.
 */
export function* relabelPlans(project: Project, former: Pick<Project, 'number' | 'developerId'>): Flow {
  const { number, developerId } = project;
  if (number === former.number && developerId === former.developerId) return;

  const plans = yield* project.use(QueryAll).perform('job-production-plan', {
    filter: { project: project.id, status: OPEN_STATUSES.text },
    include: 'project,developer',
    only: ({ projectId }) => projectId === project.id,
  });
  const { today } = project.use(NavHierarchy);
  const hasFormerNumber = ({ startOn, jobNumber }: RecordOf<'job-production-plan'>) =>
    number !== former.number && jobNumber === former.number && !(startOn && startOn <= today);
  const valuesFor = (plan: RecordOf<'job-production-plan'>) => ({
    ...(hasFormerNumber(plan) && { jobNumber: number }),
    ...(developerId !== former.developerId && plan.developerId === former.developerId && { developerId }),
  });

  const followers = plans.filter((plan) => !isEmptyObject(valuesFor(plan)));
  if (followers.length > 0 && (yield* trySave(followers, valuesFor)))
    project.use(FlashMessages).success(`${countOf(followers.length, 'plan')} of the project changed, too.`);
}
