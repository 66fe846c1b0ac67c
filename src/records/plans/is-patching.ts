import type { Maybe } from '@lib/values/presence';

interface Work {
  readonly jobName: Maybe<string>;
  readonly jobProductionPlanSegments: readonly { readonly description: Maybe<string> }[];
}

/** The server keeps no kind of work, so patching is known by its name. */
export function isPatching({ jobName, jobProductionPlanSegments }: Work): boolean {
  return [jobName, ...jobProductionPlanSegments.map((segment) => segment.description)].some((text) =>
    /\bpatch/i.test(text ?? ''),
  );
}
