import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { reportScreen } from '@ui/reports/report-screen';

/** A report that leaves out the hauls that only move a stockpile. Nothing but "false" in the parameter `as` brings them in. */
export const stockpilingScreen = (period: Parameters<typeof reportScreen>[0], as: string) =>
  class extends reportScreen<Record<never, Filter>>(period, {
    [as]: filters.choice({
      as,
      label: 'Stockpiling',
      options: [{ value: 'true', label: 'Left out' }],
      default: 'true',
      allValue: 'false',
      sentAs: 'is_stockpiling',
      toServer: () => 'false',
      isStanding: true,
    }),
  }) {
    /** A blank text in the address stands for the default. */
    override filterValue(name: string): string {
      return super.filterValue(name) || (this.filters[name]?.default ?? '');
    }
  };
