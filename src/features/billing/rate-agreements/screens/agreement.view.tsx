import { useRoute } from '@core/router/use-route';
import { partyRouteOf } from '@features/billing/parties/party-route';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { agreementName } from '@records/rates/agreement-name';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AgreementConstraints } from '../constraints/agreement-constraints';
import { CopyToOrganizations } from '../copying/copy-to-organizations';
import { describeSides } from '../parties';
import { AgreementRates } from '../rates/agreement-rates';
import { AgreementRoute } from './agreement.route';

export const AgreementView = observer(function AgreementView() {
  const route = useRoute(AgreementRoute);
  const party = partyRouteOf(route).modelTask.value;
  const [isCopying, setIsCopying] = useState(false);

  return (
    <RecordPage
      from={route.modelTask}
      title="Rate Agreement"
      icon="rate-agreement"
      header={(agreement) => ({
        title: agreementName(agreement),
        subtitle: describeSides(agreement),
        status: <StatusBadge status={agreement.status} />,
        actions: agreement.isEditable && (
          <BtnLinkTo to="~rate-agreements.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: agreement.canEditRates && route.use(SessionUser).isMemberOfBranch && (
          <>
            <MenuItem icon="copy" link={{ to: '~rate-agreements.show.clone' }}>
              Clone
            </MenuItem>
            <MenuItem icon="share" onClick={() => setIsCopying(true)}>
              Copy to Organizations
            </MenuItem>
          </>
        ),
      })}
    >
      {(agreement) => (
        <>
          <AgreementRates agreement={agreement} />
          <AgreementConstraints agreement={agreement} />
          <FileAttachments of={agreement} />
          {isCopying && party && (
            <CopyToOrganizations template={agreement} party={party} onClose={() => setIsCopying(false)} />
          )}
        </>
      )}
    </RecordPage>
  );
});
