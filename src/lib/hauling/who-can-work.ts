import type { Maybe } from '../values/presence';

/** A person, a company, a vehicle or a machine, with what its record tells. */
export interface Worker {
  readonly isActive?: Maybe<boolean>;
  readonly inService?: Maybe<boolean>;
  readonly isSuspendedFromDriving?: Maybe<boolean>;
}

/**
 * Why no new work can go to a person, a company, a vehicle or a machine, and what they still have needs somebody else. Undefined where
 * nothing is known against it. Who is away for some days only is told by the absences.
 */
export function whyUnable(worker: Worker): string | undefined {
  if (worker.isActive === false) return 'No longer active';
  if (worker.inService === false) return 'Out of service';
  if (worker.isSuspendedFromDriving) return 'Suspended from driving';
  return undefined;
}

/** Whether to offer somebody or something for work. Use `only={canWork}` on a picker, and `filter(canWork)` on a list. */
export const canWork = (worker: Worker): boolean => !whyUnable(worker);

/** Returns why a shift's driver, trailer or tractor can no longer do the work, such as "Driver suspended from driving". */
export const unableOf = (workers: Readonly<Record<string, Maybe<Worker>>>): string[] =>
  Object.entries(workers).flatMap(([name, worker]) => {
    const reason = worker && whyUnable(worker);
    return reason ? [`${name} ${reason.toLowerCase()}`] : [];
  });
