import { useService } from '@core/services/use-service';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { type HaulDirection, plannedMaterials } from '@records/plans/materials/planned-materials';
import { firstTruckAt } from '@records/plans/plan-start';
import { costCodeSegments } from '@records/plans/segments/segment-minutes';
import { CUSTOMER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { SiteDay } from '../site-day';
import type { SitePlan } from '../site-plans';
import { canViewCustomer } from './can-view-customer';
import { JobFeedback } from './job-feedback';
import { JobShifts } from './job-shifts';
import { planActuals } from './plan-actuals';

interface Props {
  day: SiteDay;
  plan: SitePlan;
  /** Whether the job's trucks are folded at first. */
  isCompact: boolean;
}

/** Compares a job's planned materials with the hauled ones, and lists its trucks. */
export const JobCard = observer(function JobCard({ day, plan, isCompact }: Props) {
  const formatDateTime = useFormatDateTime();
  const [isUnfolded, setIsUnfolded] = useState(false);
  const [isShowingFeedback, setIsShowingFeedback] = useState(false);
  const [isShowingComments, setIsShowingComments] = useState(false);
  const now = useService(Clock).now();

  const { site } = day.props;
  const charted = day.planOf(plan.id);
  const isForOwnYard = day.relatedJobSiteIds.includes(charted?.jobSiteId ?? '');
  const customer = charted?.customer;
  const name = formatJobName(plan);

  const isExpanded = isUnfolded || !isCompact;
  const planned = plannedMaterials(plan);
  const shifts = shownShifts(day, plan, planned, isForOwnYard);
  const codes = costCodesOf(plan);

  return (
    <Card
      shouldAnimate={false}
      title={
        canViewCustomer(useService(SessionUser), customer) ? (
          <TextLink
            to={`${CUSTOMER}.job-production-plans.show`}
            params={{
              branch_id: customer?.brokerId,
              customer_id: customer?.id,
              job_production_plan_id: plan.id,
            }}
          >
            {name}
          </TextLink>
        ) : (
          name
        )
      }
      subtitle={
        <Facts
          of={[
            customer?.companyName,
            formatDateTime(firstTruckAt(plan), 'LT', { timeZone: day.timeZoneId }),
            codes.length > 0 && `Cost codes ${codes.join(', ')}`,
          ]}
        />
      }
      actions={
        <>
          {Number(plan.meta.checksum_difference) > 0 && <Badge tone="orange">Unmatched tickets</Badge>}
          <SetbackBadge plan={plan} />
          <StatusBadge status={plan.status} />
          <BtnToggle
            size="sm"
            icon="star"
            aria-label={`Feedback of ${name}`}
            isActive={isShowingFeedback}
            onClick={() => setIsShowingFeedback(!isShowingFeedback)}
          />
          <BtnToggle
            size="sm"
            icon="comment"
            aria-label={`Comments on ${name}`}
            isActive={isShowingComments}
            onClick={() => setIsShowingComments(!isShowingComments)}
          />
          {isCompact && (
            <Btn
              size="sm"
              aria-expanded={isExpanded}
              icon={isExpanded ? 'chevron-up' : 'chevron-down'}
              onClick={() => setIsUnfolded(!isUnfolded)}
            >
              {countOf(shifts.length, 'truck')}
            </Btn>
          )}
        </>
      }
    >
      {sortBy(plan.jobProductionPlanMaterialTypes, (line) => (line.materialSiteId === site.id ? 0 : 1)).map(
        (line) => {
          const { quantity, loads, isLoaded } = planActuals(charted, line.materialTypeId, site.id, now);
          const isHere = line.materialSiteId === site.id;
          const ofLine = planned.filter(
            ({ materialType, materialSiteId }) =>
              materialType.id === line.materialTypeId && materialSiteId === line.materialSiteId,
          );

          const plannedQuantity = Math.round(sumBy(ofLine, 'quantity'));

          return (
            <CardRow key={line.id} label={line.displayName || line.materialType?.displayName || 'Material'}>
              {joinPresent(
                [
                  (isLoaded || loads > 0) &&
                    (isHere || isForOwnYard) &&
                    `${formatQuantityIn('ton', quantity)} in ${countOf(loads, 'load')}`,
                  line.isQuantityUnknown && plannedQuantity === 0
                    ? 'planned quantity not known yet'
                    : `${formatQuantityIn(ofLine[0]?.unit ?? 'ton', plannedQuantity)} planned`,
                  !isHere && `at ${line.materialSite?.name ?? 'another site'}`,
                ],
                ' · ',
              )}
            </CardRow>
          );
        },
      )}
      {isExpanded && (
        <JobShifts
          shifts={shifts}
          day={day.props.date}
          timeZoneId={day.timeZoneId}
          afterUpdate={day.jobs.retry}
        />
      )}
      {isShowingFeedback && <JobFeedback shifts={shifts} timeZoneId={day.timeZoneId} />}
      <KeepsEntries items={isShowingComments ? [plan] : []} keyOf={({ id }) => id}>
        {(commented) => (
          <CardBody>
            <CommentThread on={commented} />
          </CardBody>
        )}
      </KeepsEntries>
    </Card>
  );
});

/** Lists the cost codes in the order of the work, with the time for each. If no segment has one, this lists the plan's own. */
function costCodesOf({
  jobProductionPlanSegments: segments,
  jobProductionPlanCostCodes,
}: SitePlan): string[] {
  const runs = costCodeSegments(sortBy(segments, 'sequenceIndex')).flatMap(({ costCode, plannedMinutes }) =>
    costCode?.code ? { code: costCode.code, time: formatHoursMinutes(plannedMinutes) } : [],
  );
  if (runs.length > 1) return runs.map(({ code, time }) => `${code} (${time})`);

  return runs.length > 0
    ? runs.map(({ code }) => code)
    : jobProductionPlanCostCodes.flatMap(({ costCode }) => costCode?.code ?? []);
}

/**
 * Returns the trucks that haul in a selected direction. A truck may start at the job and still haul outbound, if the plan only
 * takes material from this site.
 */
function shownShifts(
  { props: { site, isShowingInbound, isShowingOutbound } }: SiteDay,
  plan: SitePlan,
  planned: readonly { materialSiteId: string | null; direction: HaulDirection }[],
  isForOwnYard: boolean,
) {
  const directions = planned.flatMap(({ materialSiteId, direction }) =>
    materialSiteId === site.id && !isForOwnYard ? direction : [],
  );
  const takes = directions.includes('outbound');
  const brings = directions.includes('inbound') || !takes;

  return plan.acceptedBrokerTenderJobScheduleShifts.filter(({ startSite }) =>
    startSite?.id === site.id && startSite.isA('material-site-monitoring.material-site')
      ? isShowingOutbound
      : (isShowingOutbound && takes) || (isShowingInbound && brings),
  );
}
