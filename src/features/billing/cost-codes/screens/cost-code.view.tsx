import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { isUnderCustomer, partyRouteOf } from '@features/billing/parties/party-route';
import { AssociatedPlans } from '@features/plans/reports/associated-plans';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { addDays } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { CostCodeRoute } from './cost-code.route';

/** A code may be used for years, so the page lists only its newest plans. */
const DAYS_LISTED = 90;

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
        {isUnderCustomer(route) && <NewestPlans costCodeId={costCode.id} />}
        <CommentThread on={costCode} />
      </>
    )}
  </RecordPage>
));

function NewestPlans({ costCodeId }: { costCodeId: string }) {
  const from = addDays(useService(NavHierarchy).today, -DAYS_LISTED);

  return (
    <AssociatedPlans
      modelName="cost-code"
      id={costCodeId}
      filters={{ 'is-template': false, 'start-on-min': from }}
      title={`Plans since ${formatDay(from, 'MMM D')}`}
    />
  );
}
