import { routeView } from '@core/router/route-view';
import { truckerShiftLink } from '@features/shifts/frame/shift-links';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { FulfillmentErrors, RequisitionStatus } from '../requisition-status';
import type { Requisition } from '../requisitions';
import { RequisitionsRoute } from './requisitions.route';

export const RequisitionsView = routeView(RequisitionsRoute, ({ route, modelTask }) => (
  <PageLayout
    title="Time Card Requisitions"
    subtitle="Time cards to be made from a shift's check-in and tickets"
    icon="auto-time-card"
  >
    <LoadedList
      aria-label="Requisitions"
      from={modelTask}
      items={route.models}
      showsHeld
      empty={{
        icon: 'auto-time-card',
        title: 'No requisitions yet',
        description:
          "A requisition has a shift's time card made from its check-in and tickets. Ask for one on the shift.",
      }}
    >
      {(requisition) => <RequisitionItem requisition={requisition} isAdminLevel={route.isAdminLevel} />}
    </LoadedList>
  </PageLayout>
));

const RequisitionItem = observer(function RequisitionItem(props: {
  requisition: Requisition;
  isAdminLevel: boolean;
}) {
  const { requisition, isAdminLevel } = props;
  const { tenderJobScheduleShift: shift, timeCard, createdBy } = requisition;
  const formatWhen = useFormatWhen();
  const trucker = shift?.acceptedTrucker;

  return (
    <ListItem
      link={shift ? truckerShiftLink(shift, trucker?.brokerId ?? null) : undefined}
      title={joinPresent(
        [shift && formatWhen(shift.startAt, { timeZone: zoneOf(shift) }), shift?.driver?.name],
        ' · ',
      )}
      subtitle={
        <Facts
          of={[
            isAdminLevel ? trucker?.broker?.companyName : null,
            trucker?.companyName,
            timeCard?.customer?.companyName,
            timeCard?.jobProductionPlan && formatJobName(timeCard.jobProductionPlan),
            joinPresent([`Asked ${formatWhen(requisition.createdAt)}`, createdBy?.name], ' by '),
          ]}
        />
      }
      aside={<RequisitionStatus requisition={requisition} />}
    >
      {requisition.hasErrors && (
        <div className="text-danger-ink">
          <FulfillmentErrors of={[requisition]} />
        </div>
      )}
    </ListItem>
  );
});
