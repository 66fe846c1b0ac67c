import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { assignmentOf } from '@features/plans/roster/read-only-crew';
import { SubjectTimeSheet } from '@features/time-sheets/sheet-form/subject-time-sheet';
import { addHours } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { expectedStartAt } from '@records/plans/plan-start';
import { SessionUser } from '@session/user/session-user';
import { CardSection } from '@ui/cards/card-section';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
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

  const { startAtEffective, jobProductionPlan: plan } = requirement;
  const start = startAtEffective ?? (plan && expectedStartAt(plan));
  const isStarted = hasJobCompleted || (!!start && addHours(start, HOURS_UNTIL_STARTED) < now);

  return (
    <CardSection title="Your Time Sheet">
      {isStarted ? (
        <OwnTimeSheet requirementId={requirement.id} />
      ) : (
        <EmptyState isCompact title="Your time sheet shows two hours after your work starts" />
      )}
    </CardSection>
  );
});

const OwnTimeSheet = observer(function OwnTimeSheet({ requirementId }: { requirementId: string }) {
  const loaded = useQueryAll('time-sheet', {
    filter: { subject: `CrewRequirement|${requirementId}` },
    include: LINE_INCLUDES,
  });

  return (
    <Loaded from={loaded}>
      {([timeSheet]) => (
        <SubjectTimeSheet
          subjectModelName="crew-requirement"
          subjectId={requirementId}
          timeSheet={timeSheet}
        />
      )}
    </Loaded>
  );
});
