import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { assignmentOf } from '@features/plans/roster/read-only-crew';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { addHours } from '@lib/dates/instant';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { SessionUser } from '@session/user/session-user';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

const HOURS_UNTIL_STARTED = 2;

const LINE_INCLUDES = [
  'time-sheet-line-items',
  'time-sheet-line-items.cost-code',
  'time-sheet-line-items.project-cost-classification',
  'time-sheet-line-items.time-sheet-line-item-classification',
];

/** A section of the plan's page that only the members of its crew see. */
export const OwnTimeSheetSection = observer(function OwnTimeSheetSection({
  planId,
  hasJobCompleted,
}: {
  planId: string;
  hasJobCompleted: boolean;
}) {
  const now = useService(Clock).now();
  const requirement = assignmentOf(useService(Store), planId, useService(SessionUser).userId);
  if (!requirement) return null;

  const { startAtEffective: start } = requirement;
  const isStarted = hasJobCompleted || (!!start && addHours(start, HOURS_UNTIL_STARTED) < now);

  return (
    <CardSection title="Your Time Sheet">
      {isStarted ? (
        <OwnTimeSheet planId={planId} requirementId={requirement.id} />
      ) : (
        <EmptyState isCompact title="Your time sheet shows two hours after your work starts" />
      )}
    </CardSection>
  );
});

const OwnTimeSheet = observer(function OwnTimeSheet(props: { planId: string; requirementId: string }) {
  const queryAll = useService(QueryAll);

  const loaded = useComputedTask(props, function* ({ planId, requirementId }) {
    return yield* all({
      timeSheets: queryAll.perform('time-sheet', {
        filter: { subject: `CrewRequirement|${requirementId}` },
        include: LINE_INCLUDES,
      }),
      links: queryAll.perform('job-production-plan-cost-code', {
        filter: { job_production_plan: planId },
        include: 'job-production-plan,cost-code',
      }),
    });
  });

  return (
    <Loaded from={loaded}>
      {({ timeSheets: [timeSheet], links }) => (
        <>
          <CardRow label="Status">
            {timeSheet ? <StatusBadge status={timeSheet.status} /> : 'No time sheet yet'}
          </CardRow>
          {timeSheet?.timeSheetLineItems.map((line) => (
            <CardRow
              key={line.id}
              label={line.costCode?.code ?? line.timeSheetLineItemClassification?.name ?? 'Work'}
            >
              {joinPresent(
                [formatHoursMinutes(line.durationMinutes), line.projectCostClassification?.name],
                ' · ',
              )}
            </CardRow>
          ))}
          <CardRow label="Cost codes to book to">
            {joinPresent(
              links.map(({ costCode }) => costCode?.code),
              ', ',
            )}
          </CardRow>
        </>
      )}
    </Loaded>
  );
});
