import type { RecordOf } from '@core/store/record-types';
import type { SummaryTable } from '@records/summaries/summary-table';

const PRODUCT_PREFIX = 'Ovan ';

/** Returns the summary's branches with short names. If a branch has no record, it keeps the name in the summary. */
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
