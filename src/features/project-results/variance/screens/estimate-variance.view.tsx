import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { EstimateSetChoice, useEstimateSet } from '@features/projects/estimates/estimate-set-choice';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { range } from '@lib/lists/range';
import { Switch } from '@ui/inputs/switch';
import { useMedia } from '@ui/layout/use-media';
import { PageLayout } from '@ui/page/page-layout';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { KeyDrivers } from '../key-drivers-card';
import { PhaseVarianceCard } from '../phase-variance-card';
import { phaseVariances } from '../phase-variances';

export const EstimateVarianceView = observer(function EstimateVarianceView() {
  const projectId = useParam('project_id');
  const load = useService(ProjectFigures).estimateSetsOf(projectId);
  const [baseId, setBaseId] = useState('');
  const base = useEstimateSet(projectId, baseId);

  return (
    <PageLayout
      title="Estimate Variance"
      subtitle="What the differences between the estimate sets do to the profit"
      icon="project-estimates"
      width="full"
      toolbar={<EstimateSetChoice projectId={projectId} selected={base} onChange={setBaseId} />}
    >
      <LoadedItems
        from={load}
        empty={{ icon: 'project-estimates', title: 'The project has no estimate sets yet' }}
      >
        {(sets) => {
          const compared = sets.filter((set) => set !== base);

          // The key makes a new `Comparison` if the number of sets changes, because its memo depends on each set.
          return <Comparison key={compared.length} {...{ base, compared }} />;
        }}
      </LoadedItems>
    </PageLayout>
  );
});

const Comparison = observer(function Comparison({
  base,
  compared,
}: {
  base: EstimateSet | undefined;
  compared: readonly EstimateSet[];
}) {
  const { isXs } = useMedia();
  const [chosenIndex, setChosenIndex] = useState(0);
  const [isShowingCostItems, setIsShowingCostItems] = useState(false);

  // A reload replaces the estimates, but not the sets. So the memo depends on the estimates.
  const estimates = [base, ...compared].map((set) => set?.effectiveEstimates);
  const phases = useMemo(
    () => {
      const [ofBase = [], ...ofOthers] = estimates;

      return phaseVariances(
        { effectiveEstimates: ofBase },
        ofOthers.map((effectiveEstimates = []) => ({ effectiveEstimates })),
      );
    },
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- a list of as many values as there are sets
    estimates,
  );

  if (compared.length === 0)
    return <EmptyState title="Nothing to compare" description="Add another estimate set first." />;
  if (phases.length === 0)
    return <EmptyState title="No estimates yet" description="Add revenue items to a phase first." />;

  const names = compared.map(({ name }) => name ?? 'Unnamed set');
  const shown = isXs ? [Math.min(chosenIndex, names.length - 1)] : range(0, names.length - 1);

  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="flex flex-wrap items-center gap-4">
        {isXs && names.length > 1 && (
          <Select<number>
            label="Compared with"
            options={names.map((label, value) => ({ value, label }))}
            value={shown[0]}
            onChange={setChosenIndex}
            className="w-full"
          />
        )}
        <Switch label="Show cost items" value={isShowingCostItems} onChange={setIsShowingCostItems} />
      </div>

      <KeyDrivers {...{ phases, names, shown }} />
      {phases.map((phase) => (
        <PhaseVarianceCard key={phase.id} {...{ phase, names, shown, isShowingCostItems }} />
      ))}
    </div>
  );
});
