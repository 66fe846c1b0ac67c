import { signedNumber } from '@lib/numbers/number-texts';
import { isPresent } from '@lib/values/presence';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { truckersOf } from './solution-truckers';
import { TrailerClassificationConstraints } from './trailer-classification-constraints';

const COMPARISONS = { lineup: 'Against the lineup', limits: 'Against the limits' } as const;

type Comparison = keyof typeof COMPARISONS;

interface Props {
  truckers: ReturnType<typeof truckersOf>;
  lineupJobScheduleShifts: readonly ViewLineupShift[];
}

/** Lists how many shifts each trucker gets in a solution, beside the shifts that the trucker has now and the trucker's limit. */
export const SolutionTruckersList = observer(function SolutionTruckersList({
  truckers,
  lineupJobScheduleShifts,
}: Props) {
  const [isShowingDiff, setIsShowingDiff] = useState<Comparison | ''>('');

  function comparisonOf({ id, assignmentCount, lineupScenarioTrucker }: Props['truckers'][number]): string {
    const most = lineupScenarioTrucker?.maximumAssignmentCount;
    if (isShowingDiff === 'limits') return isPresent(most) ? ` of ${most}` : ', no limit';
    if (isShowingDiff !== 'lineup') return '';

    const now = lineupJobScheduleShifts.filter(({ truckerId }) => truckerId === id).length;
    return assignmentCount === now ? ', as now' : ` (${signedNumber(assignmentCount - now)})`;
  }

  return (
    <div className="relative grid gap-2 pt-1">
      <div className="flex flex-wrap gap-1">
        {truckers.map((trucker) => (
          <span key={trucker.id} className="inline-flex flex-wrap gap-1">
            <Badge>
              {trucker.companyName}: {trucker.assignmentCount}
              {comparisonOf(trucker)}
            </Badge>
            <TrailerClassificationConstraints
              constraints={trucker.lineupScenarioTrucker?.trailerClassificationConstraints ?? []}
              isExpandedMaterialConstraints={isShowingDiff === 'limits'}
            />
          </span>
        ))}
      </div>
      <div className="flex flex-wrap gap-1">
        {(['lineup', 'limits'] as const).map((key) => (
          <Btn
            key={key}
            size="xs"
            variant="ghost"
            aria-pressed={isShowingDiff === key}
            onClick={() => setIsShowingDiff(isShowingDiff === key ? '' : key)}
          >
            {COMPARISONS[key]}
          </Btn>
        ))}
      </div>
    </div>
  );
});
