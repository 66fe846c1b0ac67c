import { useService } from '@core/services/use-service';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { isBefore } from '@lib/dates/compare-dates';
import { countOf } from '@lib/text/pluralize';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { Badge } from '@ui/badges/badge';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import { IncidentImpact } from './incident-impact';
import { RowSettings } from './row-settings';

/** Badges for what is unusual about a plan, such as "On hold". Most plans have none. */
export const PlanNotices = observer(function PlanNotices({ plan }: { plan: SummaryPlan }) {
  const settings = useService(RowSettings);
  const now = useNow();
  const { safetyMeeting } = plan;
  // The end may have been entered when the meeting was planned.
  const isMeetingHeld = safetyMeeting?.isComplete && !isBefore(now, safetyMeeting.endAt);
  const incidents = withoutAbandoned(plan.incidents);

  return (
    <div className="flex flex-wrap gap-1 pt-1 empty:hidden">
      {plan.isOnHold && (
        <Badge size="xs" tone="orange" icon="pause">
          On hold
        </Badge>
      )}
      {plan.isScheduleLocked && (
        <Badge size="xs" icon="lock">
          Locked
        </Badge>
      )}
      {plan.isPrevailingWage && (
        <Badge size="xs" variant="outline">
          Prevailing wage
        </Badge>
      )}

      {settings.shows('Safety Meeting') && plan.isExpectingSafetyMeeting && (
        <Badge size="xs" tone={isMeetingHeld ? 'green' : 'yellow'} icon="shield">
          {isMeetingHeld ? 'Safety meeting held' : 'Safety meeting due'}
        </Badge>
      )}

      {settings.shows('Incidents') && incidents.length > 0 && (
        <Badge
          size="xs"
          tone={incidents.some(({ status }) => status === 'open') ? 'red' : 'grey'}
          icon="incident"
        >
          {countOf(incidents.length, 'incident')}
        </Badge>
      )}

      {settings.shows('Production Impact Label') && <IncidentImpact plan={plan} />}
      {(plan.checksumDifference ?? 0) > 0 && (
        <Badge size="xs" tone="yellow" icon="ticket">
          Unmatched tickets
        </Badge>
      )}
    </div>
  );
});
