import type { Owner } from '@core/services/owner';
import { addDays } from '@lib/dates/day';
import { LocalSettings } from '@platform/storage/local-settings';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { ListMode } from './list-mode';
import type { PlanListScope } from './plan-list-scope';

/**
 * The name of the setting that switches truck moves off. Users may want this, because each move costs lookups at the map
 * provider.
 */
export const PREVENT_TRUCK_MOVES = 'preventDriverMovementEstimateCalculations';

/**
 * Returns true if the user may move trucks between these plans. They must be of one day, from yesterday on, because night work
 * may still go on.
 */
export function canTrucksBeMoved(
  owner: Pick<Owner, 'use'>,
  { startOn, endOn = startOn, search }: PlanListScope,
  mode: Pick<ListMode, 'isManagingQualityControlRequirements'>,
): boolean {
  return (
    !search &&
    !owner.use(LocalSettings).isOn(null, PREVENT_TRUCK_MOVES) &&
    !mode.isManagingQualityControlRequirements &&
    owner.use(SessionUser).isMemberOfBranch &&
    endOn === startOn &&
    startOn >= addDays(owner.use(DateTimeFormatter).today(owner.use(NavHierarchy).planningTimeZoneId), -1)
  );
}
