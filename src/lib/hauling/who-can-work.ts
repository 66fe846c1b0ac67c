import type { Maybe } from '../values/presence';

/** The fields of a person, company, vehicle or machine that tell whether it can work. */
export interface Worker {
  readonly isActive?: Maybe<boolean>;
  readonly inService?: Maybe<boolean>;
  readonly isSuspendedFromDriving?: Maybe<boolean>;
}

/**
 * Returns why this person, company, vehicle or machine can get no new work. Somebody else must take over the work that is already
 * planned. Undefined if there is no reason. Absences of a few days do not count here.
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
