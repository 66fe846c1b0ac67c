import { Router } from '@core/router/router';
import type { Owner } from '@core/services/owner';
import type { Flow, Work } from '@core/tasks/run';
import { type Denial, denyAdmission } from '@session/guards/deny-admission';

/** Sends the user away from the open screen unless `isPermitted` returns true. For checks that belong to no route. */
export function* enforcePermission(
  owner: Pick<Owner, 'use'>,
  isPermitted: () => Work<boolean>,
  denial?: Denial,
): Flow {
  if (!(yield* isPermitted())) denyAdmission(owner.use(Router), denial);
}
