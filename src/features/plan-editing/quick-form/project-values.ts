import type { Store } from '@data/store/store';
import { isBlank, type Maybe } from '@lib/values/presence';

interface Described {
  readonly jobName: Maybe<string>;
  readonly projectManagerId: Maybe<string>;
}

/** What a plan takes over from a project. A job name and a project manager that it has already stay. */
export function* projectValues(store: Store, plan: Described, projectId: Maybe<string>) {
  if (!projectId) return { projectId: null };

  const project = yield* store.find('project', projectId, {
    reload: true,
    include: 'project-manager,developer',
  });

  return {
    projectId,
    jobNumber: project.number,
    developerId: project.developerId,
    ...(isBlank(plan.jobName) && { jobName: project.name }),
    ...(isBlank(plan.projectManagerId) && { projectManagerId: project.projectManagerId }),
  };
}
