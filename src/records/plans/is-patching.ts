import type { Maybe } from '@lib/values/presence';

interface Work {
  readonly jobName: Maybe<string>;
  readonly jobProductionPlanSegments: readonly { readonly description: Maybe<string> }[];
}

/** Whether the work is patching. The server has no field for this, so the names of the job and its segments decide. */
export function isPatching({ jobName, jobProductionPlanSegments }: Work): boolean {
  return [jobName, ...jobProductionPlanSegments.map((segment) => segment.description)].some((text) =>
    /\bpatch/i.test(text ?? ''),
  );
}
