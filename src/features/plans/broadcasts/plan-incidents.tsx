import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

const INCLUDES = [
  'subject',
  'created-by',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.accepted-trucker',
  'tender-job-schedule-shift.broker-tender',
  'tender-job-schedule-shift.broker-tender.trucker',
  'tender-job-schedule-shift.seller-operations-contact',
  'job-production-plan',
  'job-production-plan.customer',
  'job-production-plan.customer.broker',
];

/** What has gone wrong on a plan, which is often what a message is about. */
export const PlanIncidents = observer(function PlanIncidents({ planId }: { planId: string }) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();

  const incidentsForPlan = useComputedTask(planId, function* (id) {
    const incidents = yield* queryAll.perform('incident', {
      filter: { 'job-production-plan': id, status: 'open,closed,processing,parked' },
      include: INCLUDES.join(','),
    });

    return incidents.filter(({ kind }) => kind !== 'overloading');
  });

  return (
    <Card title="Incidents">
      <LoadedList from={incidentsForPlan} empty={{ title: 'No incidents', isCompact: true }}>
        {(incident) => (
          <ListItem
            link={{ to: '~job-production-plans.show.incidents.show', params: { incident_id: incident.id } }}
            title={incident.headline || humanize(incident.kind) || 'Incident'}
            subtitle={joinPresent(
              [
                formatDateTime(incident.startAt, 'LT', { timeZone: incident.timeZoneId }),
                incident.tenderJobScheduleShift?.driver?.name,
              ],
              ' · ',
            )}
            aside={<StatusBadge status={incident.status} />}
          />
        )}
      </LoadedList>
    </Card>
  );
});
