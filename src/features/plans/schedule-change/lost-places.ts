import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all, allSettled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { formatJobLabel } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { loadDoubleBookings } from './double-bookings';

export type CrewPlace = RecordOf<'crew-requirement'>;

/** Returns the places on the crew that the move empties, because the people are booked or away at the new time. */
export function* loadLostPlaces(change: RecordOf<'job-production-plan-schedule-change'>): Flow<CrewPlace[]> {
  const store = change.use(Store);

  return yield* all(
    change.nullifiedResourceCrewRequirementIds.map((id) =>
      store.find('crew-requirement', String(id), { include: 'resource', reload: true }),
    ),
  );
}

/** Keeps the places that the move would empty. If they cannot be loaded, the user is told, and the plan moves anyway. */
export function* keepLostPlaces(dryRun: RecordOf<'job-production-plan-schedule-change'>): Flow<CrewPlace[]> {
  const places = yield* orIfFailed(loadLostPlaces(dryRun), undefined);
  if (!places)
    dryRun
      .use(FlashMessages)
      .warning(`${SOMEBODY} is booked or away at the new time, and may have lost their place.`);

  return yield* keepPlaces(places ?? []);
}

/**
 * Call before you move a plan. People who are booked elsewhere at the new time would lose their place on its crew. This keeps them
 * there, booked twice, because the plan may move back. If somebody cannot be kept, the user is told, and the plan moves anyway.
 *
 * Returns the kept places. If the move is refused, pass them to `releasePlaces`.
 */
export function* keepPlaces(places: readonly CrewPlace[]): Flow<CrewPlace[]> {
  const kept: CrewPlace[] = [];
  for (const place of places) {
    const name = holderNameOf(place);
    const isKept = yield* trySave(
      place,
      { isValidatingOverlapping: false },
      {
        failureMessage: `${name} is booked or away at the new time, and no longer on the crew.`,
        failureType: 'warning',
      },
    );
    if (isKept) kept.push(place);
  }
  return kept;
}

/** Call if the plan was not moved after all. These places then refuse double bookings again. */
export function* releasePlaces(places: readonly CrewPlace[]): Flow {
  yield* allSettled(places.map((place) => saveValues(place, { isValidatingOverlapping: true })));
}

/** Names these people and their jobs, because somebody has to speak with them. */
export function tellOfKeptPlaces(owner: Pick<Owner, 'use'>, places: readonly CrewPlace[]): void {
  if (places.length === 0) return;

  const byJob = groupToMap(places, ({ jobProductionPlan }) => formatJobLabel(jobProductionPlan));
  const lines = [...byJob].map(([job, held]) =>
    joinPresent([job, uniq(held.map(holderNameOf)).join(', ')], ': '),
  );
  owner
    .use(FlashMessages)
    .warning(['Still on the crew, though booked or away at the new time:', ...lines].join('\n'));
}

const SOMEBODY = 'Somebody on the crew';

export function holderNameOf({ resource }: CrewPlace): string {
  return resource?.nickname ?? SOMEBODY;
}

/** Returns the names of people who would lose their place. If the names cannot be loaded, it returns "Somebody on the crew". */
export function* namesOfLostPlaces(
  change: RecordOf<'job-production-plan-schedule-change'>,
): Flow<readonly string[]> {
  const places = yield* orIfFailed(loadLostPlaces(change), undefined);
  const bookedTwice = yield* loadDoubleBookings(change);
  return [...(places?.map(holderNameOf) ?? [SOMEBODY]), ...bookedTwice.map(holderNameOf)];
}
