import { isListed } from '@data/loading/record-list';
import type { BaseModel } from '@data/records/base-model';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import type { TractorReading } from '@records/vehicles/tractor-reading';

const GALLONS_PER_LITER = 0.264172;

/** The kinds of reading. `units` has the abbreviations of their usual units. */
export const READING_KINDS = [
  { type: 'tractor-odometer-reading', label: 'Odometer', units: ['mi', 'km'] },
  { type: 'tractor-fuel-consumption-reading', label: 'Fuel', units: ['gal', 'l'] },
] as const;

export type ReadingKind = (typeof READING_KINDS)[number];

export interface ReadTractor {
  readonly id: string;
  readonly number: Maybe<string>;
}

/** A reading of either kind: the full record, or any light copy with these fields. */
export type Reading = BaseModel &
  Pick<
    TractorReading,
    'value' | 'readingOn' | 'readingTime' | 'readingAt' | 'stateCode' | 'unitOfMeasureId'
  > & {
    readonly tractorId: string | null;
    readonly tractor: ReadTractor | null;
    readonly unitOfMeasure: { name: Maybe<string>; abbreviation: Maybe<string> } | null;
  };

/** The readings of one tractor that were taken in the same minute. */
export interface ReadingTime<Item extends Reading = Reading> {
  id: string;
  first: Item;
  readings: Item[];
  odometer: Item[];
  fuel: Item[];
}

export function isOfKind({ modelName }: Reading, { type }: ReadingKind): boolean {
  return modelName.split('.').at(-1) === type;
}

/** Groups the readings by tractor and time, the earliest first. */
export function readingTimesOf<Item extends Reading>(readings: readonly Item[]): ReadingTime<Item>[] {
  const inOrder = sortBy(uniq(readings).filter(isListed), (reading) => reading.readingAt);
  const groups = groupToMap(
    inOrder,
    ({ readingAt, tractorId }) => `${readingAt?.toISOString() ?? ''}/${tractorId ?? ''}`,
  );

  return [...groups].map(([id, group]) => ({
    id,
    first: group[0],
    readings: group,
    odometer: group.filter((reading) => isOfKind(reading, READING_KINDS[0])),
    fuel: group.filter((reading) => isOfKind(reading, READING_KINDS[1])),
  }));
}

export function gallonsOf(readings: readonly Reading[]): number {
  return sumBy(
    readings,
    ({ value, unitOfMeasure }) =>
      (value ?? 0) * (unitOfMeasure?.name?.toLowerCase() === 'liters' ? GALLONS_PER_LITER : 1),
  );
}

/** Returns the values with their units, such as "120,450 mi". */
export function formatReadings(readings: readonly Reading[]): string {
  return readings
    .map(({ value, unitOfMeasure }) =>
      joinPresent([value?.toLocaleString('en-US'), unitOfMeasure?.abbreviation], ' '),
    )
    .join(', ');
}

export function formatTractor({ number }: ReadTractor): string {
  return `Tractor ${number ?? ''}`;
}
