import { routeView } from '@core/router/route-view';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatDay } from '@lib/dates/format-in-zone';
import { splitCommaList } from '@lib/lists/membership';
import { joinPresent } from '@lib/text/join';
import { formatStartTime } from '@records/plans/plan-start';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { BroadcastForm } from '../broadcast-form';
import { BroadcastMessageList } from '../broadcast-message-list';
import { PlanIncidents } from '../plan-incidents';
import { PlanPeople } from '../plan-people';
import type { RecipientGroup } from '../plan-recipients';
import type { BroadcastPlan, BroadcastShift } from '../records/broadcast-messages';
import { BroadcastMessagesRoute } from './broadcast-messages.route';

const DRIVER_GROUPS: Record<string, (shift: BroadcastShift) => boolean> = {
  Drivers: () => true,
  'Not checked in': (shift) => !shift.isCheckedIn && !shift.hasTimeCards,
  Working: (shift) => shift.isWorking,
  'Not sharing location': (shift) => !shift.sellerOperationsContact?.isTransmittingLocation,
};

export const BroadcastMessagesView = routeView(
  BroadcastMessagesRoute,
  function BroadcastMessages({ screen, modelTask }) {
    return (
      <RecordPage
        from={modelTask}
        title="Broadcast Messages"
        icon="bullhorn"
        header={(plan) => ({
          title: 'Broadcast Messages',
          subtitle: describe(plan),
          aside: (
            <>
              <PlanIncidents planId={plan.id} />
              <PlanPeople plan={plan} />
            </>
          ),
        })}
      >
        {(plan) => (
          <>
            <Card title="New message">
              <CardBody>
                <BroadcastForm
                  planId={plan.id}
                  defaultRecipients={plan.defaultRecipients}
                  groups={groupsOf(plan)}
                  selectedUserIds={splitCommaList(screen.selectedUserIds)}
                  onSelectUserIds={(ids) => (screen.selectedUserIds = ids.join(','))}
                  afterSend={modelTask.reload}
                />
              </CardBody>
            </Card>

            <Card title="Sent">
              <BroadcastMessageList plan={plan} afterHide={modelTask.reload} />
            </Card>
          </>
        )}
      </RecordPage>
    );
  },
);

function describe(plan: BroadcastPlan): string {
  const { jobName, startOn, plannedHours } = plan;
  const hours = plannedHours > 0 ? formatHoursMinutes(Math.round(plannedHours * 60)) : null;

  return joinPresent([jobName, formatDay(startOn, 'ddd, MMM D'), formatStartTime(plan), hours], ' · ');
}

function groupsOf(plan: BroadcastPlan): RecipientGroup[] {
  return Object.entries(DRIVER_GROUPS).map(([label, belongs]) => ({
    label,
    userIds: plan.shiftsWithDrivers.filter(belongs).map(({ driverId }) => driverId),
  }));
}
