import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { ModeBar } from '@ui/page/mode-bar';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';

export const SelectionBar = observer(function SelectionBar() {
  const { plans, openDialog } = useBoard();
  const planIds = plans.selectedPlansForBulkChange.map(({ id }) => id);

  return (
    <ModeBar label="Selected plans" onDone={plans.toggleBulkChanging}>
      <p className="font-medium">{countOf(planIds.length, 'plan')} selected</p>
      <Btn
        icon="copy"
        isDisabled={planIds.length === 0}
        onClick={() => openDialog({ kind: 'copy-plans', planIds })}
      >
        Copy to…
      </Btn>
      <p className="text-ink-muted max-lg:hidden touch:hidden">
        Or drag one of them onto a day to copy them all.
      </p>
    </ModeBar>
  );
});
