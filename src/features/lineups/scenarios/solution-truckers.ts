import { Masking } from '@data/masking/masking';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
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
