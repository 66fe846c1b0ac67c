import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { classify } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';

export interface Subject {
  subjectId?: Maybe<string>;
  subjectModelName?: Maybe<string>;
}

/**
 * Finds the subject's time sheet. A colleague may have started it, or a machine's operator. A second sheet would hide the first.
 */
export function* findStartedSheet(
  app: App,
  { subjectId, subjectModelName: name }: Subject,
): Flow<RecordOf<'time-sheet'> | undefined> {
  if (!subjectId || !name) return undefined;

  const type = name.endsWith('-requirement') ? 'CrewRequirement' : classify(name);
  const [sheet] = yield* app.use(QueryAll).perform('time-sheet', {
    filter: { subject: `${type}|${subjectId}` },
    only: (each) => each.subjectId === subjectId,
    include: 'subject,time-sheet-line-items.cost-code,time-sheet-no-shows.changed-by',
  });

  return sheet;
}

/** Returns the subject of the sheet, if the store has it. */
export function subjectOf(app: App, { subjectId, subjectModelName: name }: Subject) {
  const store = app.use(Store);

  if (name === 'trucker-shift-set' || name === 'job-production-plan') return store.peek(name, subjectId);

  return name?.endsWith('-requirement') ? store.peek('crew-requirement', subjectId) : undefined;
}
