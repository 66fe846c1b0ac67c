import { addToDay, type Day, firstDayOf, lastDayOf } from '@lib/dates/day';
import { sortByDescending } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';
import type { DateRangeOption } from '@ui/dates/day-range';
import type { Batch } from './batch-actions';

export function dateRangeOptions(today: Day): DateRangeOption[] {
  const monthsBack = (months: number) => firstDayOf('month', addToDay(today, { months: -months }));
  const lastYear = addToDay(today, { years: -1 });

  return [
    { label: 'Previous Month', startOn: monthsBack(1), endOn: lastDayOf('month', monthsBack(1)) },
    { label: 'Past 3 Months', startOn: monthsBack(2), endOn: today },
    { label: 'Past 6 Months', startOn: monthsBack(5), endOn: today },
    { label: 'This Year', startOn: firstDayOf('year', today), endOn: today },
    { label: 'Previous Year', startOn: firstDayOf('year', lastYear), endOn: lastDayOf('year', lastYear) },
  ];
}

/**
 * Joins the newest finished file of each batch for one formatter. Header lines repeat. Batches with mixed invoices are left out.
 */
export function combinedFile(batches: readonly Batch[], invoiceType: string, formatterId: string) {
  const newestFiles = batches
    .filter((batch) => batch.formattedInvoiceTypes === invoiceType)
    .map((batch) =>
      sortByDescending(batch.organizationInvoicesBatchFiles, 'createdAt').find(
        (file) => file.organizationFormatterId === formatterId && file.status === 'processed',
      ),
    );
  const files = compact(newestFiles);

  return {
    body: files.map(({ body }) => body).join('\n'),
    /** How many batches have no such file. */
    lackingCount: newestFiles.length - files.length,
  };
}
