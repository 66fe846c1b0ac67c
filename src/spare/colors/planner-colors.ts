import { sortByDescending } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

interface PlannedJob {
  /** The planner's name. */
  planner?: Maybe<string>;
  jobNumber?: Maybe<string>;
  startOn?: Maybe<string>;
}

interface Planner {
  name?: Maybe<string>;
}

const GROUP_COLORS = ['black', 'green', 'red', 'blue', 'yellow', 'magenta', 'cyan'];
const PLANNERS_PER_GROUP = 10;

/** Returns one CSS colour for every ten planners. Unlisted planners, and all after the seventieth, have none. */
export function plannerColor(plan: PlannedJob, planners: readonly Planner[]): string | undefined {
  const position = planners.findIndex(({ name }) => name === plan.planner);
  return GROUP_COLORS[Math.floor(position / PLANNERS_PER_GROUP)];
}

/** Returns the planner's colour, which is paler for the earlier days of a job. */
export function plannerPlanColor(
  plan: PlannedJob,
  plannerGroups: readonly (Planner & { plans: readonly PlannedJob[] })[],
  plannerHues: readonly (Planner & { hue: number })[],
): string {
  const isPlanner = ({ name }: Planner) => name === plan.planner;
  const hue = plannerHues.find(isPlanner)?.hue ?? 0;

  const sameJob = plannerGroups
    .find(isPlanner)
    ?.plans.filter(({ jobNumber }) => jobNumber === plan.jobNumber);
  const latestFirst = sortByDescending(sameJob, 'startOn');
  const place = latestFirst.indexOf(plan);
  const lightness = 50 + (place > 0 ? (30 * place) / (latestFirst.length - 1) : 0);

  return `hsl(${hue}, 100%, ${lightness}%)`;
}
