import type { RecordOf } from '@core/store/record-types';
import type { SummaryTable } from '@records/summaries/summary-table';

const PRODUCT_PREFIX = 'Ovan ';

/** The summary's branches under their short names; under the summary's own where there is no such record. */
export function branchesOf(table: SummaryTable, records: readonly RecordOf<'broker'>[]) {
  return table.membersOf('broker').map(({ id, name }) => {
    const record = records.find((branch) => branch.id === id);

    return {
      id,
      abbreviation: (record?.abbreviation || name).replace(PRODUCT_PREFIX, ''),
      companyName: record?.companyName || name,
    };
  });
}
