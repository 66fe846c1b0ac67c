import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { FlashMessages } from '@platform/flash/flash-messages';

type Place = RecordOf<'crew-requirement'>;

/** The places on the crew that a move empties, or would: their holders are booked or away at the new time. */
export function* loadLostPlaces(change: RecordOf<'job-production-plan-schedule-change'>): Flow<Place[]> {
  const store = change.use(Store);

  return yield* all(
    change.nullifiedResourceCrewRequirementIds.map((id) =>
      store.find('crew-requirement', String(id), { include: 'resource', reload: true }),
    ),
  );
}

/**
 * For a change that is about to be made: those who would lose their place keep it, although they are booked twice, since the plan
 * may come back. Returns their names. Whoever cannot be kept does not hold up the plan.
 */
export function* keepPlaces(dryRun: RecordOf<'job-production-plan-schedule-change'>): Flow<string[]> {
  const places = yield* orIfFailed(loadLostPlaces(dryRun), undefined);
  if (!places)
    dryRun
      .use(FlashMessages)
      .warning(`${SOMEBODY} is booked or away at the new time, and may have lost their place.`);

  const kept: string[] = [];
  for (const place of places ?? []) {
    const name = holderNameOf(place);
    const isKept = yield* trySave(
      place,
      { isValidatingOverlapping: false },
      {
        failureMessage: `${name} is booked or away at the new time, and no longer on the crew.`,
        failureType: 'warning',
      },
    );
    if (isKept) kept.push(name);
  }
  return kept;
}

export function tellOfKeptPlaces(owner: Pick<Owner, 'use'>, names: readonly string[]): void {
  if (names.length > 0)
    owner
      .use(FlashMessages)
      .warning(`Still on the crew, though booked or away at the new time: ${uniq(names).join(', ')}.`);
}

const SOMEBODY = 'Somebody on the crew';

export function holderNameOf({ resource }: Place): string {
  return resource?.nickname ?? SOMEBODY;
}

/** Who loses their place, or would. That somebody does is known from the change itself, so their names only help. */
export function* namesOfLostPlaces(
  change: RecordOf<'job-production-plan-schedule-change'>,
): Flow<readonly string[]> {
  const places = yield* orIfFailed(loadLostPlaces(change), undefined);
  return places?.map(holderNameOf) ?? [SOMEBODY];
}
