import type { Maybe } from '@lib/values/presence';

interface Answer {
  driverId: Maybe<string>;
  createdAt?: Maybe<Date>;
}

interface Assignment {
  driverId: Maybe<string>;
  assignedAt: Maybe<Date>;
}

/** An acknowledgement from before the driver was last assigned no longer counts. */
export function acknowledgesAssignment({ driverId, createdAt }: Answer, assignment: Assignment): boolean {
  const isOutdated = !!assignment.assignedAt && !!createdAt && createdAt < assignment.assignedAt;
  return driverId === assignment.driverId && !isOutdated;
}
