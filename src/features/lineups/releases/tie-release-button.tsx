import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { ReleaseStaging } from './release-staging';

interface Props {
  shiftId: string;
  workingShiftId: string;
}

/** Shows only on a shift that can take the staged releases. */
export const TieReleaseButton = observer(function TieReleaseButton({ shiftId, workingShiftId }: Props) {
  const { stagedReleases, matchingShiftIds, tieTask } = useService(ReleaseStaging);
  if (stagedReleases.length === 0 || !matchingShiftIds.includes(shiftId)) return null;

  return (
    <Btn size="sm" variant="primary" icon="purchase-order" onClick={() => tieTask.start(workingShiftId)}>
      Tie {countOf(stagedReleases.length, 'release')}
    </Btn>
  );
});
