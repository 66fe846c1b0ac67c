import type { Owner } from '@core/services/owner';
import { addDays } from '@lib/dates/day';
import { LocalSettings } from '@platform/storage/local-settings';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { ListMode } from './list-mode';
import type { PlanListScope } from './plan-list-scope';

/** Each truck move costs lookups of the map provider, so a user can switch them off. */
export const PREVENT_TRUCK_MOVES = 'preventDriverMovementEstimateCalculations';

/** Trucks move among the plans of one day, by those who dispatch them. Yesterday still counts, for its night's work. */
export function canTrucksBeMoved(
  owner: Pick<Owner, 'use'>,
  { startOn, endOn = startOn, search }: PlanListScope,
  mode: Pick<ListMode, 'isManagingQualityControlRequirements'>,
): boolean {
  const { isAdmin, isMemberOfBranch } = owner.use(SessionUser);

  return (
    !search &&
    !owner.use(LocalSettings).isOn(null, PREVENT_TRUCK_MOVES) &&
    !mode.isManagingQualityControlRequirements &&
    (isAdmin || isMemberOfBranch) &&
    endOn === startOn &&
    startOn >= addDays(owner.use(DateTimeFormatter).today(owner.use(NavHierarchy).planningTimeZoneId), -1)
  );
}
