import type { Maybe } from '@lib/values/presence';

interface Answer {
  driverId: Maybe<string>;
  createdAt: Maybe<Date>;
}

interface Assignment {
  driverId: Maybe<string>;
  assignedAt: Maybe<Date>;
}

/** Whether a driver's acknowledgement belongs to their current assignment. An older one does not count. */
export function acknowledgesAssignment({ driverId, createdAt }: Answer, assignment: Assignment): boolean {
  const isOutdated = !!assignment.assignedAt && !!createdAt && createdAt < assignment.assignedAt;
  return driverId === assignment.driverId && !isOutdated;
}
