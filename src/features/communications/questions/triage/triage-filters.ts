import type { RecordOf } from '@core/store/record-types';
import { sortByDate } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { containsText } from '@lib/text/search';
import { isPresent, type Maybe } from '@lib/values/presence';

export type TriageQuestion = RecordOf<'triage-management-system.question'>;
export type QuestionsType = 'triaged' | 'un-triaged';

interface Choice {
  questionsType: QuestionsType;
  assignedTo: string;
  searchText: string;
}

/** The questions of one state, the newest first. */
export function baseSet(
  questions: readonly TriageQuestion[],
  { questionsType, assignedTo, searchText }: Choice,
): TriageQuestion[] {
  const matching = questions.filter(
    (question) =>
      !question.isNew &&
      (question.isTriaged ?? false) === (questionsType === 'triaged') &&
      (!assignedTo || question.assignedToId === assignedTo) &&
      (!searchText || containsText(question.content, searchText)),
  );

  return sortByDate(matching, 'createdAt', 'desc');
}

const QUICK_FILTERS = {
  'assigned-to-me': (question, userId) => question.assignedToId === userId,
  'has-better-answer': ({ answer }) => isPresent(answer?.feedback?.betterContent),
  'has-feedback': ({ answer }) => isPresent(answer?.feedback?.notes),
} satisfies Record<string, (question: TriageQuestion, userId: Maybe<string>) => boolean>;

export type QuickFilter = QuestionsType | keyof typeof QUICK_FILTERS;

/**
 * Returns the filters, beginning with the one that shows every question. "Assigned to me" is left out if the questions of one person
 * are listed.
 */
export function filtersFor({ questionsType, assignedTo }: Choice): QuickFilter[] {
  const names = Object.keys(QUICK_FILTERS) as (keyof typeof QUICK_FILTERS)[];
  return [questionsType, ...names.filter((name) => !assignedTo || name !== 'assigned-to-me')];
}

export function passesFilter(question: TriageQuestion, filter: QuickFilter, userId: Maybe<string>): boolean {
  return filter === 'triaged' || filter === 'un-triaged' || QUICK_FILTERS[filter](question, userId);
}

/** Whether the question was created on a day of the range. Both ends count. */
export function isCreatedWithin(
  { createdAt }: TriageQuestion,
  { startOn, endOn }: { startOn: string; endOn: string },
  timeZoneId: Zone,
): boolean {
  if (!startOn || !endOn || !createdAt) return true;

  const day = dayOf(createdAt, timeZoneId);
  return startOn <= day && day <= endOn;
}
