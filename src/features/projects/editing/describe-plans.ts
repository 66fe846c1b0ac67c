import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { countOf } from '@lib/text/pluralize';
import { isEmptyObject } from '@lib/values/objects';
import { FlashMessages } from '@platform/flash/flash-messages';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';

type Project = RecordOf<'project'>;

/** Plans have the number and the developer of their project, and tickets find their plan by that number. Those that are done keep them. */
export function* describePlans(project: Project, former: Pick<Project, 'number' | 'developerId'>): Flow {
  const { number, developerId } = project;
  if (number === former.number && developerId === former.developerId) return;

  const plans = yield* project.use(QueryAll).perform('job-production-plan', {
    filter: { project: project.id, status: OPEN_STATUSES.text },
    include: 'project',
    only: ({ projectId }) => projectId === project.id,
  });
  const valuesFor = (plan: RecordOf<'job-production-plan'>) => ({
    ...(number !== former.number && plan.jobNumber === former.number && { jobNumber: number }),
    ...(developerId !== former.developerId && plan.developerId === former.developerId && { developerId }),
  });

  const followers = plans.filter((plan) => !isEmptyObject(valuesFor(plan)));
  if (followers.length > 0 && (yield* trySave(followers, valuesFor)))
    project.use(FlashMessages).success(`${countOf(followers.length, 'plan')} of the project changed, too.`);
}
