import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { loadSchedule } from './load-schedule';

/**
 * Call this when a person has left or changed their work, or a machine was returned. Tells the user which coming crews have them.
 */
export function* tellOfComingWork(resource: RecordOf<'laborer' | 'equipment'>): Flow {
  const work = loadSchedule(resource.use(QueryAll), resource.crewType, {
    filter: {
      resource: `${capitalize(resource.modelName)}|${resource.id}`,
      'start-on-effective-min': resource.use(NavHierarchy).today,
    },
  });
  const places = yield* orIfFailed(work, []);
  const [next] = sortBy(places, 'startAtEffective');
  if (!next) return;

  const name = resource.nickname ?? 'Whoever has left';
  const first = `${next.jobProductionPlan?.label ?? 'a plan'} on ${formatDay(next.startOnEffective, 'ddd, MMM D')}`;
  resource
    .use(FlashMessages)
    .warning(
      `${name} is still on the crews of ${countOf(places.length, 'plan')} to come, next of ${first}.`,
      { sticky: true },
    );
}
