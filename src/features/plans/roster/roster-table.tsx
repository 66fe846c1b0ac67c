import { useService } from '@core/services/use-service';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ReadOnlyRequirement } from './read-only-crew';

interface Props {
  requirements: readonly ReadOnlyRequirement[];
  /** Says why somebody who is assigned cannot come, such as "Away". */
  whyMissing: (requirement: ReadOnlyRequirement) => Maybe<string>;
}

/** Shows the crew as a plain table, to print or to copy into a spreadsheet. */
export const RosterTable = observer(function RosterTable({ requirements, whyMissing }: Props) {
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
        { header: 'Cannot Come', value: whyMissing, hidden: !requirements.some(whyMissing) },
        { header: 'Phone', value: phoneOf },
        { header: 'Time', cell: (each) => each.timingEffective },
        { header: 'Note', className: 'min-w-32 whitespace-normal', value: (each) => each.note },
      ]}
    />
  );
});
