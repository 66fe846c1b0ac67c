import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { reportScreen } from '@ui/reports/report-screen';

/** A report without the hauls that only move a stockpile. If the parameter `as` is "false" in the address, it includes them. */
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
    /** An empty value in the address means the default, and not "all". */
    override filterValue(name: string): string {
      return super.filterValue(name) || (this.queryFields.get(name)?.defaultText ?? '');
    }
  };
