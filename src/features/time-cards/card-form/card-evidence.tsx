import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { stretchOf } from '@features/driver-movement/tracks/track';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { JobSiteTimeForm } from '@features/plans/job-site-times/job-site-time-form';
import type { JobSiteTimeSource } from '@features/plans/job-site-times/job-site-time-values';
import type { ShiftProps } from '@features/shifts/frame/shift';
import type { Maybe } from '@lib/values/presence';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadingRows } from '@ui/loading/loading-rows';
import { onDemand } from '@ui/loading/on-demand';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { jobSiteTimeDetails } from './job-site-time-details';

// The chart's code is fetched only when its section is opened.
const ShiftDriverMovement = onDemand(
  async () =>
    (await import('@features/driver-movement/shift-movement/shift-driver-movement')).ShiftDriverMovement,
  <LoadingRows />,
);

interface Props extends ShiftProps {
  /** If it is left out, the chart cannot be edited. That is right beside a form that edits the same card. */
  afterTimeCardSave?: () => void;
}

/** Shows the evidence for a card's hours: where the driver went, and the times on the job site. */
export const CardEvidence = observer(function CardEvidence({ shift, afterTimeCardSave }: Props) {
  const planId = shift.job?.jobProductionPlanId;
  const driverId = shift.sellerOperationsContactId;
  if (!planId || !driverId) return null;

  return (
    <Card shouldAnimate={false}>
      <CardSection title="Driver Movement">
        <ShiftDriverMovement
          {...{ planId, driverId, afterTimeCardSave }}
          tenderJobScheduleShiftId={shift.id}
          timeCards={shift.timeCards.filter(({ isNew }) => !isNew)}
          isReadOnly={!afterTimeCardSave}
        />
      </CardSection>
      <CardSection title="Job Site Times">
        <JobSiteTimes {...{ planId, driverId, shift }} />
      </CardSection>
    </Card>
  );
});

const JobSiteTimes = observer(function JobSiteTimes({
  planId,
  driverId,
  shift,
}: ShiftProps & { planId: string; driverId: string }) {
  const formatRange = useFormatRange();
  const [editing, setEditing] = useState<Omit<JobSiteTimeSource, 'planId'>>();
  const movement = useDriverMovement({
    planId,
    driverId,
    shiftId: shift.id,
    include: ['job-production-plan'],
  });
  const loadedPlan = useComputedTask(planId, (id) =>
    shift
      .use(Store)
      .find('job-production-plan', id, { reload: true, include: 'job-site,job-site-times.user' }),
  );

  const timeZoneId = zoneOf(shift);
  const spanOf = ({ startAt, endAt }: { startAt?: Maybe<Date>; endAt?: Maybe<Date> }) =>
    formatRange(startAt, endAt, { timeZone: timeZoneId });

  return (
    <Loaded from={loadedPlan}>
      {(plan) => {
        const stays = (movement.value?.segmentMovementFragments[0]?.segments ?? [])
          .filter((segment) => segment.site_kind === 'job_site' && String(segment.site_id) === plan.jobSiteId)
          .map(stretchOf);
        const details = jobSiteTimeDetails(
          plan.jobSiteTimes.filter(({ userId, isNew }) => !isNew && userId === driverId),
          stays,
        );

        if (details.length === 0) {
          const empty = { title: 'No time on the job site is known', isCompact: true };

          return (
            <Loaded from={movement} empty={empty}>
              {() => <EmptyState {...empty} />}
            </Loaded>
          );
        }

        return (
          <>
            <List aria-label="Job site times">
              {details.map(({ model, sameJobSiteSegment, suggestedJobSiteTimeSegment: stay }) => (
                <ListItem
                  key={model?.id ?? stay?.startAt.toISOString()}
                  title={spanOf(model ?? stay ?? {})}
                  subtitle={model ? stay && `The movement says ${spanOf(stay)}` : 'Suggested by the movement'}
                  aside={sameJobSiteSegment && <Badge tone="green">Matches the movement</Badge>}
                  actions={
                    (!model || model.currentUserCanUpdate) && (
                      <Btn
                        size="sm"
                        onClick={() =>
                          setEditing(
                            model
                              ? { jobSiteTime: model }
                              : { userId: driverId, startAt: stay?.startAt, endAt: stay?.endAt },
                          )
                        }
                      >
                        {model ? 'Edit' : 'Record'}
                      </Btn>
                    )
                  }
                />
              ))}
            </List>
            {editing && (
              <JobSiteTimeForm
                {...editing}
                planId={planId}
                timeZoneId={timeZoneId}
                onClose={() => setEditing(undefined)}
              />
            )}
          </>
        );
      }}
    </Loaded>
  );
});
