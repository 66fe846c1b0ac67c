import type { RecordOf } from '@core/store/record-types';
import { uniqBy } from '@lib/lists/uniq';
import { safeDivide } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import type { ScenarioKind, TotaledScenario } from '@records/projects/margin-scenario';

type RevenueItem = RecordOf<'project-revenue-item'>;

/** The scenarios in the order in which the server sends them. If one has no kind, its position tells the kind. */
export const SCENARIOS: Record<ScenarioKind, string> = {
  actual: 'Actual',
  bid_estimate: 'Bid',
  actual_estimate: 'Forecast',
  possible_estimate: 'Best case',
};
export const KINDS = Object.keys(SCENARIOS) as ScenarioKind[];

interface Matrix {
  readonly parsedScenarios: readonly TotaledScenario[];
}

/** Returns the scenario of one kind from each project's matrix. */
export function scenariosOf(matrices: readonly Matrix[], kind: ScenarioKind): TotaledScenario[] {
  return matrices.flatMap(({ parsedScenarios }) =>
    parsedScenarios.filter((scenario, index) => (scenario.kind ?? KINDS[index]) === kind),
  );
}

export interface MarginRow {
  id: string;
  baseScenarioRevenueAmount: number;
  comparedScenarioRevenueAmount: number;
  baseScenarioProfitAmount: number;
  comparedScenarioProfitAmount: number;
}

const amountOf = (amount: Maybe<Numeric>) => toNumber(amount) ?? 0;

const entriesOf = (scenarios: readonly TotaledScenario[]) =>
  uniqBy(
    scenarios.flatMap((scenario) => scenario.project_phase_revenue_items ?? []),
    ({ id }) => String(id),
  );

/** Returns a row for each revenue item: its amounts in the base scenario, and those of the same phases in the compared one. */
export function marginRows(
  baseScenarios: readonly TotaledScenario[],
  comparedScenarios: readonly TotaledScenario[],
): MarginRow[] {
  const compared = new Map(entriesOf(comparedScenarios).map((entry) => [String(entry.id), entry]));
  const rows = new Map<string, MarginRow>();

  for (const entry of entriesOf(baseScenarios)) {
    const id = String(entry.project_revenue_item_id);
    const partner = compared.get(String(entry.id));
    const row = rows.get(id);

    rows.set(id, {
      id,
      baseScenarioRevenueAmount: (row?.baseScenarioRevenueAmount ?? 0) + amountOf(entry.revenue_amount),
      comparedScenarioRevenueAmount:
        (row?.comparedScenarioRevenueAmount ?? 0) + amountOf(partner?.revenue_amount),
      baseScenarioProfitAmount: (row?.baseScenarioProfitAmount ?? 0) + amountOf(entry.profit_amount),
      comparedScenarioProfitAmount:
        (row?.comparedScenarioProfitAmount ?? 0) + amountOf(partner?.profit_amount),
    });
  }

  return [...rows.values()];
}

/** Returns the difference as a share of the base. It is 0 if both amounts are 0, and null if only the base is 0. */
export function differenceShare(base: number, compared: number): number | null {
  if (base === 0) return compared === 0 ? 0 : null;

  return (base - compared) / base;
}

export function describeRevenueItem(item: Maybe<RevenueItem>): { name: string; projectName: string } {
  const { project } = item ?? {};

  return {
    name: joinPresent([item?.description, item?.revenueClassification?.name], ' | '),
    projectName: joinPresent([project?.number, project?.name, project?.projectManager?.name], ' | '),
  };
}

/** Adds up one scenario of all projects. */
export function totalsOf(scenarios: readonly TotaledScenario[]) {
  const revenue = sumBy(scenarios, 'revenue_amount');
  const profit = sumBy(scenarios, 'profit_amount');

  return { revenue, profit, margin: revenue ? safeDivide(profit, revenue) : null };
}
