import { DataTable } from '@ui/tables/data-table';
import type { ReadOnlyRequirement } from './read-only-crew';

const phoneOf = (requirement: ReadOnlyRequirement) =>
  requirement.crewType === 'labor' ? requirement.user?.mobileNumberFormatted : null;

/** The crew without its controls, to print or to take into a spreadsheet. */
export function RosterTable({ requirements }: { requirements: readonly ReadOnlyRequirement[] }) {
  return (
    <DataTable
      title="Crew Requirements"
      isTitleHidden
      isExportable
      size="sm"
      rows={requirements}
      rowKey={(each) => each.clientId}
      columns={[
        { header: 'Classification', value: (each) => each.classificationName },
        { header: 'Assigned', value: (each) => each.resource?.nickname },
        { header: 'Phone', value: phoneOf },
        { header: 'Time', cell: (each) => each.timingEffective },
        { header: 'Note', className: 'min-w-32 whitespace-normal', value: (each) => each.note },
      ]}
    />
  );
}
