import type { RecordOf } from '@core/store/record-types';
import { capitalize } from '@lib/text/casing';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import { lineupLabel } from './offered-lineups';

/** Names the plan's lineup, in a row above the plan's shifts. */
export const PlanLineupDisplay = observer(function PlanLineupDisplay({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const lineup = plan.lineupJobProductionPlan?.lineup;
  if (!lineup) return null;

  return (
    <CardRow label={`${capitalize(lineup.timeLabel)} lineup`}>
      <TextLink to="~lineups.show" params={{ lineup_id: lineup.id }}>
        {lineupLabel(lineup)}
      </TextLink>
    </CardRow>
  );
});
