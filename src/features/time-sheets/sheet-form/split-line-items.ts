import { minutesBetween, startOfMinute } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { LineItemValues } from './line-item-form';

const JOB_SITE_TIME_DESCRIPTION = 'Job site time';

interface Span {
  startAt: Date;
  endAt: Date;
}

type Piece = LineItemValues & Span;

/** A line of the result. It is either a line of the sheet that stays as it is, or the values of a new one. */
type Entry<Item> = { kept: Item; values: LineItemValues } | { kept?: undefined; values: Piece };

const hasTimes = <T extends LineItemValues>(value: T): value is T & Span =>
  Boolean(value.startAt && value.endAt);

/**
 * Cuts line items where they overlap times on the job site, and charges those parts to one cost code.
 * An item that is not `kept` in the result has been replaced.
 */
export function splitAroundJobSiteTimes<Item extends LineItemValues>(
  items: readonly Item[],
  jobSiteTimes: readonly Pick<LineItemValues, 'startAt' | 'endAt'>[],
  costCodeId: Maybe<string>,
): Entry<Item>[] {
  const times = sortBy(jobSiteTimes.filter(hasTimes), 'startAt');
  const onSite = { costCodeId, description: JOB_SITE_TIME_DESCRIPTION };
  const entries = items.flatMap((item): Entry<Item>[] => {
    const pieces = hasTimes(item) ? piecesOf(item, times, onSite) : [];

    return pieces.length > 0 ? pieces.map((values) => ({ values })) : [{ kept: item, values: item }];
  });

  return mergeNeighbours(entries, onSite);
}

/** Splits a line at the driver's times on the job site. Returns nothing if none of those times overlaps the line. */
function piecesOf(item: Piece, times: readonly Span[], onSite: LineItemValues): Piece[] {
  const ownCharge = {
    costCodeId: item.costCodeId,
    description: item.description,
    timeSheetLineItemClassificationId: item.timeSheetLineItemClassificationId,
    craftClassId: item.craftClassId,
    projectCostClassificationId: item.projectCostClassificationId,
    explicitJobProductionPlanId: item.explicitJobProductionPlanId,
  };
  const pieces: Piece[] = [];
  let nextStart = item.startAt;

  const addUntil = (time: Date, values: LineItemValues) => {
    const endAt = time < item.endAt ? time : item.endAt;

    if (endAt <= nextStart) return;
    pieces.push({ ...values, startAt: nextStart, endAt });
    nextStart = endAt;
  };

  for (const time of times.filter(({ startAt, endAt }) => startAt < item.endAt && item.startAt < endAt)) {
    addUntil(time.startAt, ownCharge);
    addUntil(time.endAt, onSite);
  }

  if (pieces.length === 0) return [];
  addUntil(item.endAt, ownCharge);

  const [longest] = sortBy(pieces, ({ startAt, endAt }) => -minutesBetween(startAt, endAt));

  return pieces.map((piece) => (piece === longest ? { ...piece, breakMinutes: item.breakMinutes } : piece));
}

function mergeNeighbours<Item>(entries: readonly Entry<Item>[], onSite: LineItemValues): Entry<Item>[] {
  const rest: Entry<Item>[] = [];
  const merged: Entry<Item>[] = [];
  let first: LineItemValues | undefined;

  for (const entry of entries) {
    const second = entry.values;

    if (
      first &&
      isOnSite(first) &&
      isOnSite(second) &&
      // The stay before may be on the site of another job, with a cost code of its own.
      first.costCodeId === second.costCodeId &&
      minutesBetween(startOfMinute(first.endAt), startOfMinute(second.startAt)) === 0
    ) {
      const breakMinutes = (first.breakMinutes ?? 0) + (second.breakMinutes ?? 0);

      rest.pop();
      const { startAt, costCodeId } = first;
      merged.push({ values: { ...onSite, costCodeId, startAt, endAt: second.endAt, breakMinutes } });
      first = undefined;
    } else {
      rest.push(entry);
      first = second;
    }
  }

  return [...rest, ...merged];
}

function isOnSite(values: LineItemValues): values is Piece {
  return hasTimes(values) && values.description === JOB_SITE_TIME_DESCRIPTION;
}
