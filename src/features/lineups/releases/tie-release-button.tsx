import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { ReleaseStaging } from './release-staging';

interface Props {
  shiftId: string;
  workingShiftId: string;
  truckerId: Maybe<string>;
}

/** Shows only on a shift that can take the staged releases. The drivers of one trucker cannot use the releases of another. */
export const TieReleaseButton = observer(function TieReleaseButton(props: Props) {
  const { shiftId, workingShiftId, truckerId } = props;
  const { stagedReleases, matchingShiftIds, tieTask } = useService(ReleaseStaging);
  const areOfOther = stagedReleases.some((release) => release.truckerId && release.truckerId !== truckerId);
  if (stagedReleases.length === 0 || !matchingShiftIds.includes(shiftId) || areOfOther) return null;

  return (
    <Btn size="sm" variant="primary" icon="purchase-order" onClick={() => tieTask.start(workingShiftId)}>
      Tie {countOf(stagedReleases.length, 'release')}
    </Btn>
  );
});
