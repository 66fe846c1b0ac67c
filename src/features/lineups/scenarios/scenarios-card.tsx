import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { LineupScenarioGenerator } from '@records/lineup-scenarios/lineup-scenario-generator';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Spinner } from '@ui/loading/spinner';
import { MenuItem } from '@ui/overlays/menu';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { GeneratorDialog } from './generator-dialog';
import { LineupScenarios, type LineupScenariosProps } from './lineup-scenarios';
import { ScenarioSolution } from './scenario-solution';

/** Has the server's solver propose a trucker for each shift that has not been dispatched. */
export const ScenariosCard = observer(function ScenariosCard(props: LineupScenariosProps) {
  const scenarios = useViewState(LineupScenarios, props);
  const [isShowingGeneratorForm, setShowingGeneratorForm] = useState(false);
  const { lineupScenarioGenerators: generators, fetchScenarioGeneratorsTask: load } = scenarios;

  return (
    <Card
      title="Scenarios"
      subtitle={generators.length === 0 && 'Let the solver propose truckers for the open shifts.'}
      actions={
        <>
          {scenarios.clearableShifts.length > 0 && (
            <Btn
              size="sm"
              variant="ghost"
              isPending={scenarios.clearAllAssignments.isRunning}
              onClick={() => scenarios.clearAllAssignments.start()}
            >
              Clear All
            </Btn>
          )}
          <Btn size="sm" icon="plus" onClick={() => setShowingGeneratorForm(true)}>
            Generate
          </Btn>
          {isShowingGeneratorForm && (
            <GeneratorDialog {...props} onClose={() => setShowingGeneratorForm(false)} />
          )}
        </>
      }
    >
      <FailedPart from={load} className="m-gutter" />
      {generators.length > 0 && (
        <List size="sm" aria-label="Solutions">
          {generators.map((generator) => (
            <Solutions key={generator.id} generator={generator} scenarios={scenarios} />
          ))}
        </List>
      )}
    </Card>
  );
});

interface Props {
  generator: LineupScenarioGenerator;
  scenarios: LineupScenarios;
}

const Solutions = observer(function Solutions({ generator, scenarios }: Props) {
  const formatDateTime = useFormatDateTime();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const isNewest = generator === scenarios.lineupScenarioGenerators.at(-1);
  const solutions = sortBy(
    generator.lineupScenarios.flatMap((scenario) => scenario.lineupScenarioSolutions),
    (solution) => solution.createdAt?.getTime(),
  ).filter((solution) => !solution.isNew);

  if (solutions.length === 0)
    return (
      <ListItem
        title={generator.isSolving ? 'Solving' : 'No solution'}
        subtitle={`Asked for at ${formatDateTime(generator.createdAt, 'LT', { timeZone })}`}
        aside={generator.isSolving ? <Spinner /> : undefined}
        menu={
          <MenuItem icon="trash-alt" isDestructive onClick={() => scenarios.deleteTask.start(generator)}>
            Delete Scenario
          </MenuItem>
        }
      />
    );

  return solutions.map((solution) => (
    <ScenarioSolution
      key={solution.id}
      solution={solution}
      isLast={isNewest && solution === solutions.at(-1)}
      lineupJobScheduleShifts={scenarios.props.lineupJobScheduleShifts}
      onDelete={() => scenarios.deleteTask.start(generator, solution)}
      onDeleteScenario={() => scenarios.deleteTask.start(generator)}
    />
  ));
});
