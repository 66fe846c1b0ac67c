import type { Calendar } from '../database/calendar';
import type { Rows } from '../database/row';
import type { Random } from './random';

export interface SeedTools {
  db: Rows;
  calendar: Calendar;
  /** This seed's own sequence, so that other seeds don't shift its values. */
  random: Random;
  /**
   * `DEMO_SCALE`: "busy" for a company of real size with all that its days leave behind, "large" for a day of 500 plans
   * without the tickets and crews of most. Empty for the usual one.
   */
  scale: string;
}

export interface Seed {
  readonly kind: 'seed';
  readonly name: string;
  /** The seeds whose rows this one reads. */
  readonly after: readonly Seed[];
  readonly run: (tools: SeedTools) => void;
}

export function seed(name: string, after: readonly Seed[], run: Seed['run']): Seed {
  return { kind: 'seed', name, after, run };
}

/** Returns each seed once, after the seeds that it reads. */
export function inSeedingOrder(seeds: readonly Seed[], ordered = new Set<Seed>()): Set<Seed> {
  for (const next of seeds) if (!ordered.has(next)) inSeedingOrder(next.after, ordered).add(next);
  return ordered;
}
