import { formatJobName } from '@lib/labels/job-labels';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { isPresent } from '@lib/values/presence';
import { setbackOf } from '@records/plans/status/setback-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Facts } from '@ui/text/facts';
import { keepNumbersWhole } from '@ui/text/whole-numbers';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Branch, PlanManeuver } from './truck-moves';

interface Props {
  branch: Branch;
  selectedRightSideBranch: readonly PlanManeuver[] | undefined;
  /** Whether the move comes after another move. */
  isFollowing?: boolean;
  /** Called with the last move that the user has picked, and with the chain of moves that leads to it. */
  setEndManeuver: (maneuver: PlanManeuver, chain: readonly PlanManeuver[]) => void;
}

/** Shows a move, with the moves that can follow it beneath. After the user has picked a chain, only that chain is left. */
export const ManeuverBranch = observer(function ManeuverRows(props: Props): ReactNode {
  const { branch, selectedRightSideBranch: picked, isFollowing, setEndManeuver } = props;
  const { maneuver, branches } = branch;
  const isSelected = picked?.includes(maneuver);
  if (picked && !isSelected) return null;

  const { plan } = maneuver.goingTo;
  const miles = roundTo(maneuver.emptyMilesReduced, 1);
  const minutes = maneuver.planTripTravelTimeFromMaps;

  return (
    <li>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 py-1.5">
        <div className="min-w-0 grow basis-48 wrap-anywhere">
          <p className="font-medium">
            {isFollowing && <span className="font-normal text-ink-muted">then </span>}
            {keepNumbersWhole(formatJobName(plan))}
          </p>
          <p className="text-xs text-ink-muted">
            <Facts
              of={[
                setbackOf(plan),
                plan.startSite?.name && `Starts at ${plan.startSite.name}`,
                isPresent(minutes) && `${minutes} min away`,
                isPresent(maneuver.bestKnownDistanceBetweenPlans) &&
                  `${formatNumber(maneuver.bestKnownDistanceBetweenPlans, { precision: 1 })} mi`,
              ]}
            />
          </p>
        </div>
        {miles === 0 ? (
          <span className="text-xs text-ink-muted">As far as the way back</span>
        ) : (
          <Badge tone={miles > 0 ? 'green' : undefined}>
            {formatNumber(Math.abs(miles), { type: 'distance' })} empty mi {miles > 0 ? 'saved' : 'more'}
            {miles > 0 && ` (${formatNumber(maneuver.emptyMilesReducedByPct, { precision: 0 })}%)`}
          </Badge>
        )}
        {!picked && (
          <Btn
            size="sm"
            aria-label={`Move to ${formatJobName(plan)}`}
            onClick={() => setEndManeuver(maneuver, [maneuver])}
          >
            Move Here
          </Btn>
        )}
      </div>

      {branches.length > 0 && (
        <ul className="border-l pl-4">
          {branches.map((next) => (
            <ManeuverBranch
              key={next.maneuver.goingTo.plan.id}
              branch={next}
              isFollowing
              selectedRightSideBranch={picked}
              setEndManeuver={(end, chain) => setEndManeuver(end, [maneuver, ...chain])}
            />
          ))}
        </ul>
      )}
    </li>
  );
});
