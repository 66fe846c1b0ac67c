import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';

/** Leaves out the hauls that only move a stockpile. Nothing but "false" in the address turns it off. */
export function stockpilingFilter(as: string): Filter {
  return filters.choice({
    as,
    label: 'Stockpiling',
    options: [{ value: 'true', label: 'Left out' }],
    default: 'true',
    allValue: 'false',
    sentAs: 'is_stockpiling',
    toServer: () => 'false',
    isStanding: true,
  });
}
