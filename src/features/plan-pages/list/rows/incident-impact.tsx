import { tracked } from '@core/reactive/tracked';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';
import type { ListedIncidentDetector } from '../records/production-incident-detector';

/** A smaller share would show as "0% lost". */
const SMALLEST_SHOWN_SHARE = 0.005;

interface Props {
  plan: SummaryPlan;
}

class IncidentDetection extends ViewState<Props> {
  @tracked accessor detector: ListedIncidentDetector | null = null;

  private readonly loadProductionIncidentDetectorTask = task(this, { policy: 'restartable' }, function* () {
    if (this.detector || !this.isProducing) return;

    const detector = this.use(Store).create('job-production-plan-list.production-incident-detector', {
      jobProductionPlan: this.props.plan,
    });
    if (yield* trySave(detector)) this.detector = detector;
  });

  override setUp(): void {
    this.watch(
      () => this.isProducing,
      () => this.loadProductionIncidentDetectorTask.start(),
    );
  }

  private get isProducing(): boolean {
    const { plan } = this.props;

    return plan.status === 'approved' && plan.hasPlanStarted && (plan.tons ?? 0) >= 1;
  }
}

/** Shows when the work on a plan has stopped, and what this has cost. The server sees this by the times of the tickets. */
export const IncidentImpact = observer(function IncidentImpact({ plan }: Props) {
  const formatRange = useFormatRange();
  const { detector } = useViewState(IncidentDetection, { plan });
  if (!detector?.incidents.length) return null;

  const { incidents, endedIncidents, impactOnPlannedDuration: impact } = detector;
  const lostShare = Math.abs(impact ?? 0);

  return (
    <PopoverPanel
      aria-label="Detected stoppages"
      trigger={
        <Button className="relative flex cursor-pointer rounded-md">
          <Badge size="xs" tone="orange" icon="trend-down">
            {countOf(incidents.length, 'stoppage')}
            {lostShare >= SMALLEST_SHOWN_SHARE && ` · ${formatNumber(lostShare, { format: '0%' })} lost`}
          </Badge>
        </Button>
      }
    >
      <p className="mb-2 text-xs font-medium text-ink-subtle">Detected in the tickets</p>
      <ul className="space-y-1 tabular-nums">
        {endedIncidents.map((incident) => (
          <li key={incident.start_at} className="flex justify-between gap-6">
            {formatRange(incident.start_at, incident.end_at, { timeZone: zoneOf(plan) })}
            <span className="text-ink-muted">{formatHoursMinutes(Math.abs(incident.impact_minutes))}</span>
          </li>
        ))}
        {endedIncidents.length < incidents.length && <li>One is still going on.</li>}
      </ul>
    </PopoverPanel>
  );
});
