import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { isBefore } from '@lib/dates/compare-dates';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { DetectedIncident } from '@records/incidents/production-incident-detector';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { detectedIncidentValues, isRecorded } from './detected-incident-values';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  /** The plan's incidents, so that no gap is recorded twice. Undefined while they load, and then no gap is offered. */
  recorded: readonly { startAt: Maybe<Date> }[] | undefined;
}

class Detection extends ViewState<Props> {
  private readonly store = this.use(Store);

  readonly detected = computedTask(
    this,
    () => this.props.plan.id,
    function* (jobProductionPlanId) {
      const detector = this.store.create('production-incident-detector', { jobProductionPlanId });
      const { incidents } = yield* saveValues(detector, {}, { include: 'job-production-plan' });
      detector.unloadRecord();

      return incidents;
    },
  );

  readonly createProductionIncidentTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (gap: DetectedIncident) {
      const { plan } = this.props;
      const incident = this.store.create('production-incident', { jobProductionPlanId: plan.id });

      yield* saveValues(incident, detectedIncidentValues(gap));
      this.detected.retry();

      const customer = yield* plan.load('customer');
      this.use(Router).transitionTo(`${CUSTOMER}.job-production-plans.show.incidents.show`, {
        params: {
          branch_id: customer?.brokerId,
          customer_id: plan.customerId,
          job_production_plan_id: plan.id,
          incident_id: incident.id,
        },
      });
    },
  );

  hasEnded({ end_at: endAt }: DetectedIncident): boolean {
    return Boolean(endAt) && !isBefore(this.use(Clock).now(), endAt);
  }
}

/** Lists the gaps that the server has found between a plan's tickets. The user can record each as an incident. */
export const DetectedProductionIncidents = observer(function DetectedProductionIncidents(props: Props) {
  const { format: formatDateTime, formatRange } = useService(DateTimeFormatter);
  const state = useViewState(Detection, props);
  useRefreshWhileShown(state.detected);
  const record = state.createProductionIncidentTask;
  const zone = { timeZone: zoneOf(props.plan) };

  return (
    <Card title="Detected in the Tickets" subtitle="Gaps in production that may need an explanation">
      <ServerErrors errors={record.serverErrors} />
      <LoadedItems from={state.detected} empty={{ title: 'No gaps found', isCompact: true }}>
        {(gaps) => (
          <List aria-label="Detected incidents">
            {gaps.map((gap) => (
              <ListItem
                key={gap.start_at}
                title={
                  state.hasEnded(gap)
                    ? formatRange(gap.start_at, gap.end_at, zone)
                    : `Since ${formatDateTime(gap.start_at, 'LT', zone)}`
                }
                subtitle={`${formatHoursMinutes(Math.abs(gap.impact_minutes))} lost`}
                actions={
                  isRecorded(gap, props.recorded ?? []) ? (
                    <Badge icon="check">Recorded</Badge>
                  ) : (
                    props.recorded && (
                      <Btn size="sm" isDisabled={record.isRunning} onClick={() => record.start(gap)}>
                        Record Incident
                      </Btn>
                    )
                  )
                }
              />
            ))}
          </List>
        )}
      </LoadedItems>
    </Card>
  );
});
