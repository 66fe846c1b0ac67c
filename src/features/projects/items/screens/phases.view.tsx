import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { EstimateSetChoice, useEstimateSet } from '@features/projects/estimates/estimate-set-choice';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { Btn } from '@ui/buttons/btn';
import { Switch } from '@ui/inputs/switch';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PhaseEditor } from '../editors/phase-editor';
import { PhaseCard } from '../phase-card';
import { heldPhasesOf, loadPhases, loadPhaseTree, type Phase } from '../project-phases';

export const PhasesView = observer(function PhasesView() {
  const projectId = useParam('project_id');
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const figures = useService(ProjectFigures);

  const [chosenSetId, setChosenSetId] = useState('');
  const [isAddingPhase, setIsAddingPhase] = useState(false);
  const [isShowingWeightPercentage, setIsShowingWeightPercentage] = useState(false);
  const estimateSet = useEstimateSet(projectId, chosenSetId);

  const load = useComputedTask(projectId, () => loadPhaseTree(queryAll, projectId));
  const shownPhases = () => heldPhasesOf(store, projectId).filter((phase) => phase.sequenceIndex != null);

  const moveUpTask = useTask({ policy: 'drop' }, function* (phase: Phase) {
    if (!(yield* trySave(phase, { sequencePosition: shownPhases().indexOf(phase) - 1 }))) return;

    // Another phase has changed its place, too.
    yield* loadPhases(queryAll, projectId);
    figures.estimatesChanged(projectId);
  });

  return (
    <PageLayout
      title="Phases"
      subtitle="The work in its order, with what each phase earns and costs"
      icon="layers"
      width="full"
      toolbar={
        <div className="flex flex-wrap items-center gap-4">
          <EstimateSetChoice projectId={projectId} selected={estimateSet} onChange={setChosenSetId} />
          <Switch
            label="Show share of revenue"
            value={isShowingWeightPercentage}
            onChange={setIsShowingWeightPercentage}
          />
        </div>
      }
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setIsAddingPhase(true)}>
          New Phase
        </Btn>
      }
    >
      <LoadedItems
        from={load}
        items={shownPhases()}
        empty={{
          icon: 'layers',
          title: 'No phases yet',
          description:
            'A phase is a stage of the work, such as removal or paving. Costs are estimated for each phase.',
        }}
      >
        {(phases) => (
          <div className="grid grid-cols-1 gap-4">
            {phases.map((phase) => (
              <PhaseCard
                key={phase.id}
                {...{ projectId, phase, estimateSet, isShowingWeightPercentage }}
                onMoveUp={phase === phases[0] ? undefined : () => moveUpTask.start(phase)}
                title={
                  <TextLink to="~phases.show" params={{ project_phase_id: phase.id }}>
                    {phase.name}
                  </TextLink>
                }
              />
            ))}
          </div>
        )}
      </LoadedItems>

      {isAddingPhase && (
        <PhaseEditor
          projectId={projectId}
          afterSave={() => {
            setIsAddingPhase(false);
            load.retry();
          }}
          onClose={() => setIsAddingPhase(false)}
        />
      )}
    </PageLayout>
  );
});
