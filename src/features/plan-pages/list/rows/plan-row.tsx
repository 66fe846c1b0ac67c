import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { planLink } from '@features/plans/navigation/plan-link';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { HEX_PATTERN } from '@lib/colors/named-colors';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { SelectBox } from '@ui/selection/select-box';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ListMode } from '../list-mode';
import { OnLineup } from './on-lineup';
import { PlanMaterials } from './plan-materials';
import { PlanNotices } from './plan-notices';
import { PlanProgress } from './plan-progress';
import { PlanTrucks } from './plan-trucks';
import { RowSettings } from './row-settings';

interface Props {
  plan: SummaryPlan;
  mode: ListMode;
  showsCustomer: boolean;
  /** The day under which this row is listed. For night work, this may be the second day. */
  listedOn: Day;
}

/** Shows one plan: as a row of columns on a wide screen, and as a small card on a phone. */
export const PlanRow = observer(function PlanRow({ plan, mode, showsCustomer, listedOn }: Props) {
  const isSelected = mode.selection.has(plan);

  return (
    <li
      data-plan={plan.id}
      className={cn('relative flex gap-3 px-gutter py-3', isSelected ? 'bg-accent-soft' : 'hover:bg-hover')}
    >
      {plan.colorHex && HEX_PATTERN.test(plan.colorHex) && (
        <span className="absolute inset-y-0 left-0 w-1" style={{ background: plan.colorHex }} />
      )}

      {mode.isBulkChanging && (
        <div className="relative z-1">
          <SelectBox selection={mode.selection} item={plan} name={formatJobName(plan)} />
        </div>
      )}

      <div className="grid min-w-0 grow grid-cols-[minmax(0,1fr)_auto] items-start gap-x-5 gap-y-2 @2xl:grid-cols-[6.25rem_minmax(0,3fr)_minmax(0,2fr)_6.25rem_6.5rem_5.75rem] @2xl:gap-x-3 @4xl:grid-cols-[6.25rem_minmax(0,3fr)_minmax(0,2fr)_8rem_8.5rem_6.25rem] @4xl:gap-x-5">
        <PlanTimes {...{ plan, listedOn }} />

        <div className="flex flex-row-reverse items-center gap-x-2 gap-y-1 @2xl:order-last @2xl:flex-col @2xl:items-end">
          <StatusBadge status={plan.status} />
          {plan.lineupJobProductionPlans.length > 0 && <OnLineup plan={plan} />}
        </div>

        <div className="col-span-2 min-w-0 space-y-0.5 @2xl:col-span-1">
          <PlanJob {...{ plan, showsCustomer }} />
          <PlanNotices plan={plan} />
        </div>

        <PlanMaterials
          plan={plan}
          isEditable={mode.isManagingQualityControlRequirements}
          className="col-span-2 @2xl:col-span-1"
        />
        <div className="col-span-2 grid grid-cols-2 gap-x-5 @2xl:contents">
          <PlanTrucks plan={plan} />
          <PlanProgress plan={plan} />
        </div>
      </div>
    </li>
  );
});

const PlanTimes = observer(function PlanTimes({ plan, listedOn }: Pick<Props, 'plan' | 'listedOn'>) {
  const { format: formatDateTime, formatEnd } = useService(DateTimeFormatter);
  const zone = { timeZone: zoneOf(plan) };
  const start = plan.startAt ?? plan.jobSiteStartAt;

  return (
    <div className="flex flex-wrap items-baseline gap-x-1.5 tabular-nums @2xl:flex-col @2xl:gap-y-0.5">
      {plan.startOn && plan.startOn !== listedOn && (
        <Badge size="xs" icon="moon">
          {formatDay(plan.startOn, 'ddd, MMM D')}
        </Badge>
      )}
      {start ? (
        <span className="font-medium">{formatDateTime(start, 'LT', zone)}</span>
      ) : (
        <span className="text-ink-muted">No time set</span>
      )}
      {plan.endTime && (
        <span className="text-xs text-ink-muted">to {formatEnd(start, plan.endTime, zone)}</span>
      )}
    </div>
  );
});

const PlanJob = observer(function PlanJob({ plan, showsCustomer }: Pick<Props, 'plan' | 'showsCustomer'>) {
  const settings = useService(RowSettings);
  const { jobName, jobNumber, jobSite, planner, projectManager, rawJobNumber } = plan;

  const details = [
    jobName && jobNumber,
    settings.shows('Raw Job Number') && rawJobNumber && `Raw ${rawJobNumber}`,
    showsCustomer && plan.customer?.companyName,
    jobSite?.name !== jobName && jobSite?.name,
    settings.shows('Planner') && planner?.name,
    settings.shows('Project Manager') && projectManager?.name && `PM ${projectManager.name}`,
  ];

  return (
    <>
      <Link
        {...planLink(plan)}
        className={cn(
          'cover-parent line-clamp-2 font-medium wrap-anywhere outline-none focus-visible:after:focus-ring focus-visible:after:-outline-offset-2',
          isCalledOff(plan) && 'text-ink-muted line-through',
        )}
      >
        {jobName || formatJobName(plan)}
      </Link>
      <div className="text-xs wrap-anywhere text-ink-muted">
        <Facts of={details} />
      </div>
    </>
  );
});
