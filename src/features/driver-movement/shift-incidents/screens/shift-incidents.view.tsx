import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { incidentsQuery } from '@features/incidents/lists/incident-query';
import { IncidentListItem } from '@features/incidents/of-plans/incident-list-item';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { ShiftIncidentRequests } from '../shift-incident-requests';

export const ShiftIncidentsView = observer(function ShiftIncidentsView() {
  const { modelTask, tenderJobScheduleShiftId } = useRoute(ShiftRoute);
  const { userId } = useService(SessionUser);
  const queryAll = useService(QueryAll);

  const incidents = useComputedTask(tenderJobScheduleShiftId, function* (id) {
    const query = incidentsQuery({ 'tender-job-schedule-shift': id });
    return yield* queryAll.perform('incident.report.incident', { ...query, sort: '-start-at' });
  });

  return (
    <RecordPage
      from={modelTask}
      title="Incidents"
      icon="incident"
      header={(shift) => ({
        subtitle: shift.jobProductionPlan?.jobName,
        actions: (
          <BtnLinkTo variant="primary" icon="plus" to="~incidents.new">
            New Incident
          </BtnLinkTo>
        ),
      })}
    >
      {(shift) => (
        <>
          {userId && shift.sellerOperationsContactId === userId && (
            <ShiftIncidentRequests
              createdById={userId}
              shiftId={shift.id}
              planId={shift.jobProductionPlan?.id}
              startAt={shift.readyToWorkServiceEvent?.occurredAt}
              scheduledStartAt={shift.startAt}
              timeZoneId={shift.timeZoneId}
            />
          )}
          <Card title="Recorded">
            <LoadedList
              aria-label="Incidents"
              from={incidents}
              empty={{ title: 'No incidents on this shift', isCompact: true }}
            >
              {(incident) => <IncidentListItem incident={incident} />}
            </LoadedList>
          </Card>
        </>
      )}
    </RecordPage>
  );
});
