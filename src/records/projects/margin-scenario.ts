import type { Numeric } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export type ScenarioKind = 'actual' | 'bid_estimate' | 'actual_estimate' | 'possible_estimate';

interface ScenarioItem {
  id: string | number;
  project_revenue_item_id: string | number;
  revenue_amount?: Maybe<Numeric>;
  profit_amount?: Maybe<Numeric>;
}

export interface Scenario {
  kind?: ScenarioKind;
  project_phase_revenue_items?: Maybe<readonly ScenarioItem[]>;
}

export interface TotaledScenario extends Scenario {
  revenue_amount: number;
  profit_amount: number;
  cost_amount: number;
  /** Infinity or NaN if there is no revenue. */
  profit_margin: number;
}

export function withTotals(scenario: Scenario): TotaledScenario {
  const revenue = sumBy(scenario.project_phase_revenue_items, 'revenue_amount');
  const profit = sumBy(scenario.project_phase_revenue_items, 'profit_amount');

  return {
    ...scenario,
    revenue_amount: revenue,
    profit_amount: profit,
    cost_amount: revenue - profit,
    profit_margin: profit / revenue,
  };
}
