import { useComputedTask } from '@core/views/use-computed-task';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatKey } from '@lib/labels/key-labels';
import { formatCurrency } from '@lib/numbers/format-number';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { gradedIncident } from '@records/incidents/graded-incident';
import { pricedIncident, timedIncident } from '@records/incidents/incident-impact';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { organizationName } from '@records/organizations/organization-name';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import type { Incident, IncidentProps } from './incident-props';

/** Shows what the incident has caused. The labels are those of the form, and blank values are left out. */
const ImpactRows = observer(function ImpactRows({ incident }: IncidentProps) {
  const safety = incident.isA('safety-incident') ? incident : undefined;
  const timed = timedIncident(incident);
  const priced = pricedIncident(incident);

  return (
    <>
      {safety?.didStopWork && <CardRow label="Did work stop?">Yes</CardRow>}
      {incident.isDownTime && <CardRow label="The truck was down">Yes</CardRow>}
      {safety?.netImpactTons != null && (
        <CardRow label="Material lost">{formatQuantityIn('ton', safety.netImpactTons)}</CardRow>
      )}
      {timed?.netImpactMinutes != null && (
        <CardRow label="Time lost">{formatHoursMinutes(timed.netImpactMinutes)}</CardRow>
      )}
      {priced?.netImpactDollars != null && (
        <CardRow label="Cost">{formatCurrency(priced.netImpactDollars)}</CardRow>
      )}
    </>
  );
});

export const IncidentDetails = observer(function IncidentDetails({ incident }: IncidentProps) {
  const formatWhen = useFormatWhen();
  const { startAt, endAt, jobProductionPlan: plan, tenderJobScheduleShift: shift, equipment } = incident;
  const at = (instant: typeof startAt) => formatWhen(instant, { timeZone: zoneOf(incident) });
  const graded = gradedIncident(incident);
  const about = companyOrSite(incident);

  const linked = useComputedTask(incident, function* (shown) {
    if (!shown.isReloadedForLink) yield* shown.reloadForLinkTask.perform();
    return { branch_id: shown.brokerId };
  }).value;

  return (
    <Card title="Details">
      <CardRow label="Type">{incidentTypeLabel(incident.modelName)}</CardRow>
      {about && <CardRow label="About">{about}</CardRow>}
      <CardRow label="Kind">{formatKey(incident.kind)}</CardRow>
      {graded && <CardRow label="Natures">{graded.natures.map(formatKey).join(', ')}</CardRow>}
      {graded && <CardRow label="Severity">{formatKey(graded.severity)}</CardRow>}
      <CardRow label="Start">{at(startAt)}</CardRow>
      <CardRow label="End">{endAt ? at(endAt) : 'Ongoing'}</CardRow>
      {endAt && (
        <CardRow label="Duration">{formatHoursMinutes(incident.durationMinutesBetweenStartAndEnd)}</CardRow>
      )}
      <ImpactRows incident={incident} />
      {linked && plan && (
        <CardRow label="Plan">
          <TextLink
            to={`${CUSTOMER}.job-production-plans.show`}
            params={{
              ...linked,
              customer_id: plan.customerId,
              job_production_plan_id: plan.id,
            }}
          >
            {plan.jobName || `Plan #${plan.id}`}
          </TextLink>
        </CardRow>
      )}
      {linked && shift?.acceptedTrucker && (
        <CardRow label="Shift">
          <TextLink
            to={`${TRUCKER}.shifts.show`}
            params={{
              ...linked,
              trucker_id: shift.acceptedTrucker.id,
              shift_id: shift.id,
            }}
          >
            {shift.sellerOperationsContact?.name ?? shift.acceptedTrucker.companyName}
          </TextLink>
        </CardRow>
      )}
      {equipment && <CardRow label="Equipment">{equipment.nickname}</CardRow>}
      <CardRow label="Assignee">{incident.assignee?.name}</CardRow>
      <CardRow label="Reported by">
        {incident.createdByBot ? 'Detected automatically' : incident.createdBy?.name}
      </CardRow>
    </Card>
  );
});

/** Returns the name of the company or site that the incident is about. A plan and a shift have rows of their own. */
function companyOrSite({ subject }: Incident): Maybe<string> {
  if (subject?.isA('organization')) return organizationName(subject);

  return subject?.isA('material-site') ? subject.name : undefined;
}
