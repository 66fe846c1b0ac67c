import { useService } from '@core/services/use-service';
import type { VersionChange } from '@features/plans/activity/version-change';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { describePeriod } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import type { IconSource } from '@ui/icons/icon';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { resourceName, type Unavailability } from './resource';
import { useOpenResourceTask } from './resource-page-btn';
import { UnavailabilityDialog } from './unavailability-dialog';
import { useCanEditUnavailabilities } from './use-can-edit-unavailabilities';

const ICONS: Record<string, IconSource> = {
  user: 'user',
  equipment: 'equipment',
  tractor: 'tractor',
  trailer: 'trailer',
};

interface Props {
  period: Unavailability;
  /** If true, the row begins with the resource's name and opens its page. Use this in a list of several resources. */
  namesResource?: boolean;
  /** Called after a save and after a delete. */
  afterSave?: (period: Unavailability) => void;
}

export const UnavailabilityItem = observer(function UnavailabilityItem({
  period,
  namesResource,
  afterSave,
}: Props) {
  const canEdit = useCanEditUnavailabilities();
  const openResourceTask = useOpenResourceTask();
  const formatter = useService(DateTimeFormatter);
  const [isEditing, setIsEditing] = useState(false);

  const { resource, description } = period;
  const when = describePeriod(period, zoneOf(period), formatter);
  const edits = period.versionChanges as Maybe<readonly VersionChange[]>;
  const lastEdit = edits?.findLast(({ event }) => event === 'update');
  const details = namesResource
    ? [when, description]
    : [
        description,
        period.createdBy?.name && `Entered by ${period.createdBy.name}`,
        lastEdit &&
          joinPresent(
            ['Changed', lastEdit.user?.name && `by ${lastEdit.user.name}`, formatter.formatWhen(lastEdit.at)],
            ' ',
          ),
      ];

  return (
    <>
      <ListItem
        icon={namesResource ? ICONS[period.resourceModelName ?? ''] : undefined}
        title={namesResource ? resourceName(resource) : when}
        onClick={namesResource && resource ? () => openResourceTask.start(resource) : undefined}
        subtitle={<Facts of={details} />}
        actions={
          canEdit && (
            <>
              <Btn
                variant="ghost"
                icon="edit"
                aria-label={`Edit ${when}`}
                tooltip="Edit"
                onClick={() => setIsEditing(true)}
              />
              <DeleteBtn model={period} afterDestroy={() => afterSave?.(period)} />
            </>
          )
        }
      />
      {!namesResource &&
        period.fileAttachments.map((file) => <FileAttachmentItem key={file.clientId} attachment={file} />)}

      {isEditing && (
        <UnavailabilityDialog
          period={period}
          afterSave={() => afterSave?.(period)}
          onClose={() => setIsEditing(false)}
        />
      )}
    </>
  );
});
