import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { mean } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { PlanHistory } from '../plan-history';
import type { LeadTimePlan } from '../records/lead-time-records';
import { missesDeadline } from '../submission-deadline';
import { TimeDifference } from '../time-difference';
import { PlanningLeadTimeRoute, type PlanningLeadTimeScreen } from './planning-lead-time.route';

/** The steps from which the lead time is measured. It always ends at the plan's start. */
const MEASURES = [
  { key: 'created', header: 'From Creation', at: (plan: LeadTimePlan) => plan.createdAt },
  { key: 'submitted', header: 'From Submission', at: (plan: LeadTimePlan) => plan.submittedAt },
  { key: 'approved', header: 'From Approval', at: (plan: LeadTimePlan) => plan.approvedAt },
  { key: 'dispatched', header: 'From Dispatch', at: (plan: LeadTimePlan) => plan.dispatchedAt },
] as const;

export const PlanningLeadTimeView = routeView(PlanningLeadTimeRoute, ({ screen, modelTask }) => (
  <ReportPage
    title="Planning Lead Time"
    subtitle="How long before its start each plan was made and approved"
    icon="clock"
    width="full"
    toolbar={<ListFilters screen={screen} />}
    from={modelTask}
    isEmpty={(plans) => plans.length === 0}
    empty={{
      title: 'No plans in these days',
      description: 'Choose other days to see how early they were planned.',
    }}
  >
    {(plans) => <LeadTimes screen={screen} plans={plans} />}
  </ReportPage>
));

const LeadTimes = observer(function LeadTimes({
  screen,
  plans: all,
}: {
  screen: PlanningLeadTimeScreen;
  plans: readonly LeadTimePlan[];
}) {
  const formatDateTime = useFormatDateTime();
  const maxHour = Number(screen.maxSubmittedAtHour) || 15;
  const plans = screen.customer ? all.filter(({ customerId }) => customerId === screen.customer) : all;
  const now = useService(Clock).now();
  const isLate = (plan: LeadTimePlan) => missesDeadline(plan, { zone: zoneOf(plan), maxHour, now });
  const late = plans.filter(isLate);

  return (
    <>
      <Figures>
        {MEASURES.map(({ key, header, at }) => (
          <CardCell key={key} label={header} hint="on average, to the start">
            <TimeDifference hours={mean(compact(plans.map((plan) => plan.hoursFrom(at(plan)))))} />
          </CardCell>
        ))}
        <CardCell
          label="Late"
          tone={late.length > 0 ? 'red' : undefined}
          hint={`of ${countOf(plans.length, 'plan')}`}
        >
          {String(late.length)}
        </CardCell>
      </Figures>
      <DataTable
        title="Plans"
        isExportable
        rows={plans}
        sort={{ by: screen.sortAttr, direction: screen.sortDir === 'desc' ? 'descending' : 'ascending' }}
        onSort={({ by, direction }) => {
          screen.sortAttr = by;
          screen.sortDir = direction === 'descending' ? 'desc' : 'asc';
        }}
        details={{
          labelOf: ({ jobName }) => `History of ${jobName || 'the plan'}`,
          render: (plan) => <PlanHistory plan={plan} />,
        }}
        columns={[
          {
            header: 'Plan',
            key: 'jobName',
            value: ({ jobName }) => jobName,
            cell: (plan) => (
              <TextLink
                to="browse.branches.show.customers.show.job-production-plans.show"
                params={{
                  branch_id: plan.customer?.brokerId ?? '',
                  customer_id: plan.customerId ?? '',
                  job_production_plan_id: plan.id,
                }}
              >
                {plan.jobName || 'Unnamed plan'}
              </TextLink>
            ),
          },
          {
            header: 'Customer',
            key: 'customer',
            value: ({ customer }) => customer?.companyName,
            isWideOnly: true,
          },
          {
            header: 'Start',
            key: 'startAtEffective',
            value: ({ startAtEffective }) => startAtEffective,
            cell: (plan) => formatDateTime(plan.startAtEffective, 'lll', { timeZone: zoneOf(plan) }),
          },
          ...MEASURES.map(({ key, header, at }) => ({
            key,
            header,
            type: 'number' as const,
            value: (plan: LeadTimePlan) => plan.hoursFrom(at(plan)),
            cell: (plan: LeadTimePlan) => (
              <>
                <TimeDifference hours={plan.hoursFrom(at(plan))} />{' '}
                {key === 'submitted' && isLate(plan) && <Badge tone="red">Late</Badge>}
              </>
            ),
          })),
          {
            header: 'Quantity',
            key: 'quantity',
            type: 'number',
            value: ({ quantity }) => quantity,
            format: { precision: 0 },
            isWideOnly: true,
          },
          { header: 'Planner', key: 'planner', value: ({ planner }) => planner?.name, isWideOnly: true },
          {
            header: 'Created By',
            key: 'createdBy',
            value: ({ createdBy }) => createdBy?.name,
            isWideOnly: true,
          },
          {
            header: 'Template',
            key: 'template',
            value: ({ template }) => template?.jobName,
            isWideOnly: true,
          },
        ]}
      />
    </>
  );
});
