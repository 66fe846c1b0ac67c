import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import type { ViewShift } from '@records/lineup-view/shift';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { ReleaseStaging } from './release-staging';

interface Props {
  shift: ViewShift;
  workingShiftId: string;
}

/** Shows only on a shift that can take the staged releases. */
export const TieReleaseButton = observer(function TieReleaseButton({ shift, workingShiftId }: Props) {
  const staging = useService(ReleaseStaging);
  const { stagedReleases, tieTask } = staging;
  if (stagedReleases.length === 0 || !staging.isMatch(shift)) return null;

  return (
    <Btn size="sm" variant="primary" icon="purchase-order" onClick={() => tieTask.start(workingShiftId)}>
      Tie {countOf(stagedReleases.length, 'release')}
    </Btn>
  );
});
