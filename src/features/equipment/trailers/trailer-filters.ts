import type { RecordOf } from '@core/store/record-types';
import { isListed } from '@data/loading/record-list';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { sortBy } from '@lib/lists/sort-by';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

type Trailer = RecordOf<'trailer'>;

/** The filters of a trucker's list and of the branch's list. They apply to trailers that are loaded already. */
export const TRAILER_FILTERS = namedAsWritten({
  trailerNumberSearchQuery: filters.search({ label: 'Number or Plate', sentAs: false }),
  inService: filters.choice({
    label: 'Status',
    default: 'y',
    options: [
      { value: 'y', label: 'In service' },
      { value: 'n', label: 'Out of service' },
    ],
    sentAs: false,
  }),
  trailerClassificationFilter: recordFilters.trailerClassification({
    label: 'Classification',
    sentAs: false,
  }),
});

/** Returns the trailers that pass the filters, sorted by number. */
export function matchingTrailers(
  trailers: readonly Trailer[],
  chosen: Record<keyof typeof TRAILER_FILTERS, string>,
): Trailer[] {
  const words = chosen.trailerNumberSearchQuery.toLowerCase().split(' ');
  const matching = trailers.filter(
    (trailer) =>
      isListed(trailer) &&
      chosen.inService !== (trailer.inService ? 'n' : 'y') &&
      ['', trailer.trailerClassificationId].includes(chosen.trailerClassificationFilter) &&
      trailer.matchesNumberOrTractorPlateNumber(words),
  );

  return sortBy(matching, 'numberInt', 'number');
}
