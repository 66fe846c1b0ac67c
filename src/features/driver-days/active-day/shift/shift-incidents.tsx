import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { ShiftIncidentRequests } from '@features/driver-movement/shift-incidents/shift-incident-requests';
import { NewIncidentForm } from '@features/incidents/form/new-incident-form';
import { markdownText } from '@lib/markup/markdown-text';
import { humanize } from '@lib/text/casing';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DayShift } from '../records/active-driver-day';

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

/** Lists a shift's incidents and the driver's requests to record one. */
export const ShiftIncidents = observer(function ShiftIncidents({ shift }: { shift: DayShift }) {
  const queryAll = useService(QueryAll);
  const { userId } = useService(SessionUser);
  const formatDateTime = useFormatDateTime();
  const [isReporting, setIsReporting] = useState(false);

  const incidents = useComputedTask(shift.id, function* (id) {
    const loaded = yield* queryAll.perform('incident.report.incident', {
      filter: { 'tender-job-schedule-shift': id, status: 'open,closed,processing,parked' },
      include: INCLUDES,
    });

    return loaded.filter(({ kind }) => kind !== 'overloading');
  });
  useRefreshWhileShown(incidents);

  return (
    <>
      <LoadedList aria-label="Incidents" from={incidents} empty={{ title: 'No incidents', isCompact: true }}>
        {({ kind, startAt, description, status, showLink }) => (
          <ListItem
            link={showLink}
            title={humanize(kind ?? 'incident')}
            subtitle={
              <Facts
                of={[formatDateTime(startAt, 'LT', { timeZone: zoneOf(shift) }), markdownText(description)]}
              />
            }
            aside={<StatusBadge status={status} />}
          />
        )}
      </LoadedList>
      {userId && userId === shift.sellerOperationsContactId && (
        <CardBody className="grid grid-cols-1 justify-items-start gap-3">
          {shift.canDriverCreateIncidents && (
            <div className="grid justify-items-start gap-1">
              <Btn icon="incident" onClick={() => setIsReporting(true)}>
                Report an Incident
              </Btn>
              <p className="text-xs text-ink-muted">It is recorded at once.</p>
            </div>
          )}
          <ShiftIncidentRequests
            shiftId={shift.id}
            createdById={userId}
            planId={shift.job?.jobProductionPlanId}
            startAt={shift.readyToWorkServiceEvent?.occurredAt}
            scheduledStartAt={shift.startAt}
            timeZoneId={shift.timeZoneId}
          />
        </CardBody>
      )}
      {isReporting && (
        <NewIncidentForm
          dialogTitle="Report an Incident"
          subject={shift}
          onCancel={() => setIsReporting(false)}
          afterSave={() => {
            setIsReporting(false);
            incidents.retry();
          }}
        />
      )}
    </>
  );
});
