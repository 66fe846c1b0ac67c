import { routeView } from '@core/router/route-view';
import { isUnderCustomer, partyRouteOf } from '@features/billing/parties/party-route';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { joinPresent } from '@lib/text/join';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { CostCodeRoute } from './cost-code.route';

export const CostCodeView = routeView(CostCodeRoute, ({ route, modelTask }) => (
  <RecordPage
    from={modelTask}
    title="Cost Code"
    subtitle={partyRouteOf(route).modelTask.value?.companyName}
    icon="cost-code"
    header={(costCode) => ({
      title: 'Cost Code',
      status: <StatusBadge status={costCode.isActive ? 'active' : 'inactive'} />,
      actions: (
        <BtnLinkTo to="~cost-codes.show.edit" icon="edit">
          Edit
        </BtnLinkTo>
      ),
    })}
  >
    {(costCode) => (
      <>
        <Card title="Details">
          <CardRow label="Code">{costCode.code}</CardRow>
          <CardRow label="Description">{costCode.description}</CardRow>
          {isUnderCustomer(route) && (
            <CardRow label="Projects" valueIfBlank="None">
              {joinPresent(
                costCode.projectCostCodes.map(({ project }) => project?.name),
                ', ',
              )}
            </CardRow>
          )}
        </Card>
        <CommentThread on={costCode} />
      </>
    )}
  </RecordPage>
));
