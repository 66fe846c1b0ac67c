import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';
import { DataTable } from '@ui/tables/data-table';
import type { ReadOnlyRequirement } from './read-only-crew';

/** Shows the crew as a plain table, to print or to copy into a spreadsheet. */
export function RosterTable({ requirements }: { requirements: readonly ReadOnlyRequirement[] }) {
  const viewer = useService(SessionUser);
  const phoneOf = (requirement: ReadOnlyRequirement) =>
    requirement.crewType === 'labor' ? viewer.contactsOf(requirement.user).mobileNumberFormatted : null;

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
