import { useLineupBranchId } from '@features/lineups/shifts/use-lineup-branch-id';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { formatJobName } from '@lib/labels/job-labels';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { onDemand } from '@ui/loading/on-demand';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const PlanLineupShifts = onDemand(
  async () => (await import('@features/lineups/shifts/plan-lineup-shifts')).PlanLineupShifts,
);

/** Says that a plan is on a lineup. Users who may line up its shifts can open them here. */
export const OnLineup = observer(function OnLineup({ plan }: { plan: SummaryPlan }) {
  const branchId = useLineupBranchId();
  const [isOpen, setOpen] = useState(false);

  if (!branchId) return <p className="text-xs whitespace-nowrap text-ink-muted">On a lineup</p>;

  return (
    <>
      <Btn
        size="xs"
        variant="ghost"
        className="relative z-1 @2xl:-mr-2 touch:-my-2.5"
        onClick={() => setOpen(true)}
      >
        On a lineup
      </Btn>
      {isOpen && (
        <Dialog size="lg" title="Lineup" description={formatJobName(plan)} onClose={() => setOpen(false)}>
          <Card shouldAnimate={false}>
            <PlanLineupShifts planId={plan.id} branchId={branchId} />
          </Card>
        </Dialog>
      )}
    </>
  );
});
