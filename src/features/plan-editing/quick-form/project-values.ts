import { orIfFailed } from '@data/loading/or-if-refused';
import type { Store } from '@data/store/store';
import { isBlank, type Maybe } from '@lib/values/presence';

interface Described {
  readonly projectId?: Maybe<string>;
  readonly jobName: Maybe<string>;
  readonly jobNumber: Maybe<string>;
  readonly projectManagerId: Maybe<string>;
}

/**
 * Returns the values that a plan takes over from its new project. The plan keeps its own job name and project manager, but
 * not those of its former project, which may have been chosen by mistake.
 */
export function* projectValues(store: Store, plan: Described, projectId: Maybe<string>) {
  if (!projectId) return { projectId: null };

  const project = yield* store.find('project', projectId, {
    reload: true,
    include: 'project-manager,developer',
  });
  const former = yield* formerProject(store, plan);

  return {
    projectId,
    // Not every project has a number. The plan then keeps its own, because its tickets are matched by it.
    jobNumber: project.number || (plan.jobNumber === former?.number ? null : plan.jobNumber),
    developerId: project.developerId,
    ...((isBlank(plan.jobName) || plan.jobName === former?.name) && { jobName: project.name }),
    ...((isBlank(plan.projectManagerId) || plan.projectManagerId === former?.projectManagerId) && {
      // Not every project has a manager. The plan then keeps its own.
      projectManagerId: project.projectManagerId ?? plan.projectManagerId,
    }),
  };
}

function* formerProject(store: Store, { projectId }: Described) {
  return projectId ? yield* orIfFailed(store.find('project', projectId), null) : null;
}
