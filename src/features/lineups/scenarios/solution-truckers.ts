import { Masking } from '@data/masking/masking';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import type { LineupScenario } from '@records/lineup-scenarios/lineup-scenario';
import type { LineupScenarioSolution } from '@records/lineup-scenarios/lineup-scenario-solution';

/** Returns each trucker of a solution, with the trucker's limits in the scenario. */
export function truckersOf(solution: LineupScenarioSolution) {
  const limits = solution.lineupScenario?.lineupScenarioTruckers ?? [];

  const truckers = uniqBy(solution.truckerAssignmentsSummary, (entry) => String(entry.trucker_id)).map(
    (entry) => ({
      id: String(entry.trucker_id),
      companyName: solution.use(Masking).shown('trucker_company_name', entry.trucker_company_name),
      assignmentCount: entry.assignment_count,
      lineupScenarioTrucker: limits.find(({ truckerId }) => truckerId === String(entry.trucker_id)),
    }),
  );

  return sortBy(truckers, 'companyName');
}

/**
 * Returns every trucker of a scenario, with its shifts in the solution. An infeasible solution may name no trucker, but the user
 * must still be able to loosen their limits.
 */
export function limitedTruckersOf(scenario: LineupScenario, solution: LineupScenarioSolution) {
  const solved = new Map(truckersOf(solution).map((trucker) => [trucker.id, trucker]));

  const truckers = scenario.lineupScenarioTruckers.map((limits) => {
    const { companyName, assignmentCount = 0 } = solved.get(limits.truckerId ?? '') ?? {};

    return { limits, companyName: companyName ?? limits.trucker?.companyName ?? '', assignmentCount };
  });

  return sortBy(truckers, 'companyName');
}
