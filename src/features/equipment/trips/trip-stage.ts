import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { humanize } from '@lib/text/casing';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import type { Tone } from '@ui/theme/tone';

interface Stage {
  label: string;
  tone: Tone;
  icon?: 'check';
}

export function isComplete({ stops }: Trip): boolean {
  return stops.length > 0 && stops.every(({ isCompleted }) => isCompleted);
}

/** Returns true if a driver is proposed but not confirmed. The draft may also name the confirmed driver. */
export function awaitsConfirmation({ driver, draftDriver }: Trip): boolean {
  return !!draftDriver && draftDriver !== driver;
}

/** Returns how far a trip has come. Only stages that need a dispatcher have a loud colour. */
export function stageOf(trip: Trip): Stage {
  const { jobProductionPlan: plan } = trip;

  if (isComplete(trip)) return { label: 'Complete', tone: 'grey', icon: 'check' };
  if (!plan) return { label: 'Not dispatched', tone: 'orange' };
  if (!APPROVED_STATUSES.has(plan.status))
    return { label: `Plan ${humanize(plan.status).toLowerCase()}`, tone: 'orange' };
  if (!trip.shift) return { label: 'Queued', tone: 'yellow' };
  if (trip.driver) return { label: 'Assigned', tone: 'green' };

  return trip.draftDriver ? { label: 'Draft', tone: 'yellow' } : { label: 'No driver', tone: 'orange' };
}
