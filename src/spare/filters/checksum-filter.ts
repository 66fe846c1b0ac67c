import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';

/** Finds plans by their checksum difference. If it is positive, a plan has unmatched tickets. */
export const checksumFilter = (filter: Filter = {}): Filter =>
  filters.choice({ allValue: 'any', default: 'any', options: ['positive', 'negative', 'none'], ...filter });
