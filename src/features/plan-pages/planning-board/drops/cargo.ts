import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { countOf } from '@lib/text/pluralize';
import type { BoardPlan } from '../records/schedule';

/** The things that the user is dragging. A drop moves a single plan, and copies selected plans, templates and lineups. */
export type Cargo =
  | { kind: 'plan'; plan: BoardPlan }
  | { kind: 'selection'; plans: readonly BoardPlan[] }
  | { kind: 'templates'; ids: readonly string[] }
  | { kind: 'lineup'; lineup: ListedLineup };

export function nameOfCargo(cargo: Cargo): string {
  if (cargo.kind === 'plan') return cargo.plan.label;
  if (cargo.kind === 'selection') return countOf(cargo.plans.length, 'plan');

  return cargo.kind === 'templates' ? countOf(cargo.ids.length, 'template') : lineupLabel(cargo.lineup);
}

export function plansIn(cargo: Cargo): readonly BoardPlan[] {
  if (cargo.kind === 'plan') return [cargo.plan];

  return cargo.kind === 'selection' ? cargo.plans : [];
}

export function planIdsIn(cargo: Cargo): readonly string[] {
  return cargo.kind === 'templates' ? cargo.ids : plansIn(cargo).map(({ id }) => id);
}
