import { useRoute } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { formatInZone } from '@lib/dates/format-in-zone';
import { zoneOf } from '@records/zones/zone-of';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { ExpiredBadge } from '../certification-row';
import { maySetAnyStatus } from '../may-set-any-status';
import { CertificationRoute } from './certification.route';

export const CertificationView = observer(function CertificationView() {
  const route = useRoute(CertificationRoute);
  // A trucker cannot change what the branch has approved.
  const canEdit = (certification: RecordOf<'certification'>) =>
    maySetAnyStatus(route) || certification.isStatusIncludedInNewStatuses;

  return (
    <RecordPage
      from={route.modelTask}
      title="Certification"
      icon="certification"
      width="narrow"
      header={(certification) => ({
        title: certification.certificationType?.name,
        status: (
          <>
            <StatusBadge status={certification.status} />
            <ExpiredBadge expiresAt={certification.expiresAt} />
          </>
        ),
        actions: canEdit(certification) && (
          <BtnLinkTo to="~certifications.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: canEdit(certification) && (
          <MenuItem link={{ to: '~certifications.show.edit.destroy' }} icon="trash-alt" isDestructive>
            Delete
          </MenuItem>
        ),
      })}
    >
      {(certification) => (
        <>
          <Card title="Details">
            <CardRow label="Effective at">
              {formatInZone(certification.effectiveAt, 'll', zoneOf(certification))}
            </CardRow>
            <CardRow label="Expires at" valueIfBlank="Does not expire">
              {formatInZone(certification.expiresAt, 'll', zoneOf(certification))}
            </CardRow>
          </Card>

          <FileAttachments
            of={certification}
            isReadOnly={!canEdit(certification)}
            linkOf={({ id, isImage }) =>
              isImage && {
                to: '~certifications.show.file-attachments.show',
                params: { file_attachment_id: id },
              }
            }
          />
        </>
      )}
    </RecordPage>
  );
});
