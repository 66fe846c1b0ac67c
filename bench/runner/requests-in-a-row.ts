import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';

/** A request, from the time when it was sent until its response had been read. */
export interface Exchange {
  url: string;
  startedAt: number;
  endedAt: number;
}

/**
 * The most requests of which each was sent after the end of another. Pages and batches of one list that overlap count as one:
 * they wait for a place among those under way, and not for a response.
 */
export function requestsInARow(requests: readonly Exchange[]): number {
  const stretches = [...groupToMap(requests, addressWithoutFilterValues).values()].flatMap(withoutOverlaps);
  let [count, lastEndedAt] = [0, 0];

  for (const { startedAt, endedAt } of sortBy(stretches, 'endedAt')) {
    if (startedAt < lastEndedAt) continue;
    count += 1;
    lastEndedAt = endedAt;
  }
  return count;
}

function addressWithoutFilterValues({ url }: Exchange): string {
  const { pathname, searchParams } = new URL(url);

  return [pathname, ...searchParams.keys()].join(' ');
}

function withoutOverlaps(requests: readonly Exchange[]): Exchange[] {
  const stretches: Exchange[] = [];

  for (const request of sortBy(requests, 'startedAt')) {
    const last = stretches.at(-1);
    if (last && request.startedAt < last.endedAt) last.endedAt = Math.max(last.endedAt, request.endedAt);
    else stretches.push({ ...request });
  }
  return stretches;
}
