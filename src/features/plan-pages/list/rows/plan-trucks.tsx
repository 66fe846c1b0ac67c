import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { countOf } from '@lib/text/pluralize';
import { observer } from 'mobx-react-lite';

/** Shows how many of a plan's trucks were accepted, and what the others wait for. */
export const PlanTrucks = observer(function PlanTrucks({ plan }: { plan: SummaryPlan }) {
  const shifts = plan.liveShifts;
  if (shifts.length === 0)
    return <p className="text-ink-muted">{plan.requiresTrucking ? 'No trucks' : 'No trucking'}</p>;

  const accepted = shifts.filter((shift) => shift.isAccepted);
  const offeredCount = shifts.filter((shift) => !shift.isAccepted && shift.isOffered).length;

  const shareOf = (count: number) => ({ width: `${(count / shifts.length) * 100}%` });

  return (
    <div className="space-y-1 tabular-nums">
      <p className="text-ink-muted">
        <span className="font-medium text-ink">{accepted.length}</span> of {countOf(shifts.length, 'truck')}
      </p>
      <div className="flex h-1.5 overflow-hidden rounded-full bg-pressed">
        <span className="bg-success" style={shareOf(accepted.length)} />
        <span className="bg-warning" style={shareOf(offeredCount)} />
      </div>
      {plan.truckGaps.length > 0 && <p className="text-xs text-warning-ink">{plan.truckGaps.join(' · ')}</p>}
    </div>
  );
});
