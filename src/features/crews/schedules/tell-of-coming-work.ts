import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { addDays, type Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { loadSchedule } from './load-schedule';

type Resource = RecordOf<'laborer' | 'equipment'>;

/**
 * Returns which coming crews have a person or a machine, such as "Zora is still on the crews of 3 plans to come, next of Elm on Mon, Dec
 * 28." Ask this before a delete, because afterwards the crews name nobody. If the machine stays until a later day, pass it as `lastDay`.
 */
export function* comingWorkOf(resource: Resource, lastDay?: Day): Flow<string | undefined> {
  const { today } = resource.use(NavHierarchy);
  const work = loadSchedule(resource.use(QueryAll), resource.crewType, {
    filter: {
      resource: `${capitalize(resource.modelName)}|${resource.id}`,
      'start-on-effective-min': lastDay && lastDay >= today ? addDays(lastDay, 1) : today,
    },
  });
  const places = yield* orIfFailed(work, []);
  const [next] = sortBy(places, 'startOnEffective', 'startAtEffective');
  if (!next) return undefined;

  const name = resource.nickname ?? 'Whoever has left';
  const first = `${next.jobProductionPlan?.label ?? 'a plan'} on ${formatDay(next.startOnEffective, 'ddd, MMM D')}`;
  const when = lastDay ? `after ${formatDay(lastDay, 'MMM D')}` : 'to come';
  return `${name} is still on the crews of ${countOf(places.length, 'plan')} ${when}, next of ${first}.`;
}

/** Call this when a person has left or changed their work, or a machine was returned. Tells the user which coming crews have them. */
export function* tellOfComingWork(resource: Resource, lastDay?: Day): Flow {
  const work = yield* comingWorkOf(resource, lastDay);

  if (work) resource.use(FlashMessages).warning(work, { sticky: true });
}
