import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { failuresOf } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addToDay } from '@lib/dates/day';
import { countOf } from '@lib/text/pluralize';
import { containsText } from '@lib/text/search';
import type { LineupScenario } from '@records/lineup-scenarios/lineup-scenario';
import type { LineupScenarioSolution } from '@records/lineup-scenarios/lineup-scenario-solution';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { SearchInput } from '@ui/inputs/search-input';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { limitedTruckersOf } from './solution-truckers';
import { TruckerLimits } from './trucker-limits';

interface Props {
  solution: LineupScenarioSolution;
  scenario: LineupScenario;
  onClose: () => void;
}

const modifiedTruckersOf = (scenario: LineupScenario) =>
  scenario.lineupScenarioTruckers.filter((trucker) => trucker.hasDirtyAttributes);

/** Changes what the solver may give each trucker, and has it solve the scenario again. */
export const LimitsDialog = observer(function LimitsDialog({ solution, scenario, onClose }: Props) {
  const store = useService(Store);
  const [searchTerm, setSearchTerm] = useState('');
  const materials = useChoices(scenario, 'ultimateMaterialTypes');
  const trailerClassifications = useChoices(scenario, 'trailerClassificationOrEquivalent');

  useEffect(() => () => modifiedTruckersOf(scenario).forEach((trucker) => trucker.rollback()), [scenario]);

  const form = useForm({
    model: useFormValues({}),
    *submit(): Flow {
      const [failure] = yield* failuresOf(modifiedTruckersOf(scenario).map((trucker) => trucker.save()));
      if (failure) throw failure;

      yield* saveValues(store.create('lineup-scenario-solution', { lineupScenarioId: scenario.id }));
    },
    afterSubmit: onClose,
  });

  const truckers = limitedTruckersOf(scenario, solution).filter(({ companyName }) =>
    containsText(companyName, searchTerm),
  );

  return (
    <FormDialog
      form={form}
      size="lg"
      title="Truckers' Limits"
      submitLabel="Solve Again"
      submittingLabel="Asking"
      onClose={onClose}
    >
      <SearchInput label="Search truckers" value={searchTerm} onSearch={setSearchTerm} />
      <Card shouldAnimate={false}>
        {truckers.map(({ limits, companyName, assignmentCount }) => (
          <CardSection
            key={limits.id}
            title={companyName}
            summary={countOf(assignmentCount, 'shift')}
            isInitiallyOpen={false}
          >
            <TruckerLimits
              trucker={limits}
              materials={materials}
              trailerClassifications={trailerClassifications}
            />
          </CardSection>
        ))}
      </Card>
    </FormDialog>
  );
});

/** Loads the materials or the trailer classes of the plans within a month of today. */
function useChoices(
  { customerId, brokerId }: LineupScenario,
  filterKeys: 'ultimateMaterialTypes' | 'trailerClassificationOrEquivalent',
) {
  const store = useService(Store);
  const nav = useService(NavHierarchy);

  return useComputedTask(customerId ? { customer: customerId } : { broker: brokerId }, function* (owner) {
    const { today } = nav;
    const info = yield* saveValues(store.create('job-production-plan-model-filter-info'), {
      filterKeys,
      scopeFilters: {
        start_on_min: addToDay(today, { months: -1 }),
        start_on_max: addToDay(today, { months: 1 }),
        ...owner,
      },
    });

    return (
      (filterKeys === 'ultimateMaterialTypes'
        ? info.ultimateMaterialTypeOptions
        : info.trailerClassificationOrEquivalentOptions) ?? []
    );
  });
}
