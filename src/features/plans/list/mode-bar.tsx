import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { BulkChange } from './bulk-change';
import type { ListMode } from './list-mode';

interface Props {
  mode: ListMode;
  plans: readonly SummaryPlan[];
  onChanged: () => void;
}

/** Stays in view while the list is in one of its modes, and leads out of it. */
export const ModeBar = observer(function ModeBar(props: Props) {
  const { mode } = props;
  if (!mode.isBulkChanging && !mode.isManagingQualityControlRequirements) return null;

  return (
    <section
      aria-label={mode.isBulkChanging ? 'Change several plans' : 'Manage quality control'}
      className="sticky bottom-4 z-20 flex flex-wrap items-center gap-3 rounded-card border bg-raised px-gutter py-3 shadow-overlay"
    >
      {mode.isBulkChanging ? (
        <BulkChange {...props} />
      ) : (
        <p>Add a requirement to a material, or open one to edit its note.</p>
      )}
      <Btn className="ml-auto" onClick={() => mode.enter(null)}>
        Done
      </Btn>
    </section>
  );
});
