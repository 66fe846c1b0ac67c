import { useQueryAll } from '@data/loading/use-query-all';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { CrewCopyDialog } from '@features/plan-crew/crew/copying/crew-copy-dialog';
import { CREW_INCLUDE } from '@features/plan-crew/crew/copying/source-plans';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';

interface Props {
  plans: readonly CrewPlan[];
  onClose: () => void;
}

/** Copies the crew of another plan, or of a template, to all of the plans. */
export const ImportCrew = observer(function ImportCrew({ plans, onClose }: Props) {
  const board = useCrewBoard();
  const ids = plans.map(({ id }) => id);

  const targets = useQueryAll('job-production-plan', {
    filter: { id: ids.join(',') },
    include: CREW_INCLUDE,
  });

  function close() {
    board.plans.reloadTask.start(ids);
    onClose();
  }

  const [first, ...others] = targets.value ?? [];
  if (first) return <CrewCopyDialog plan={first} otherPlans={others} onClose={close} />;

  return (
    <Dialog title="Copy Crew" isDismissable onClose={onClose}>
      <Loaded from={targets}>{() => null}</Loaded>
    </Dialog>
  );
});
