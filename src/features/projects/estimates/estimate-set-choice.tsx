import { useService } from '@core/services/use-service';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import type { Maybe } from '@lib/values/presence';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

/** Returns the chosen estimate set, or the bid if none is chosen. */
export function useEstimateSet(projectId: string, chosenId: Maybe<string>): EstimateSet | undefined {
  const sets = useService(ProjectFigures).estimateSetsOf(projectId).value;

  return sets?.find((set) => (chosenId ? set.id === chosenId : set.isBid));
}

interface Props {
  projectId: string;
  selected: Maybe<EstimateSet>;
  onChange: (id: string) => void;
}

/** Chooses the estimate set whose figures a page shows. */
export const EstimateSetChoice = observer(function EstimateSetChoice({
  projectId,
  selected,
  onChange,
}: Props) {
  const sets = useService(ProjectFigures).estimateSetsOf(projectId);

  return (
    <div className="flex items-center gap-2">
      <span aria-hidden className="text-ink-muted">
        Figures from
      </span>
      <Select<string>
        label="Estimate set"
        isLabelHidden
        blankLabel="Estimate set"
        className="w-48"
        options={idOptions(sets.value ?? [], 'name')}
        {...loadingProps(sets)}
        value={selected?.id}
        onChange={onChange}
      />
    </div>
  );
});
