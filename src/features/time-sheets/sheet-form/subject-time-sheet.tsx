import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { type Maybe, compact } from '@lib/values/presence';
import { expectedStartAt } from '@records/plans/plan-start';
import { isCalledOff } from '@records/plans/status/is-called-off';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { zoneOf } from '@records/zones/zone-of';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CrewLinks } from './crew-links';
import type { LineItemsProps } from './line-items-editor';
import { openTimeSheetForm } from './open-time-sheet-form';
import { loadProjectCosts } from './project-costs';
import { SheetRejection } from './sheet-rejection';
import { TimeOffInHours } from './time-off-in-hours';
import { TimeSheetEditor, type TimeSheetEditorProps } from './time-sheet-editor';
import type { TimeSheetForm } from './time-sheet-form';

interface Props extends TimeSheetEditorProps {
  subjectModelName: 'trucker-shift-set' | 'crew-requirement' | 'job-production-plan';
  subjectId: string;
  /** Without one, the first save creates the sheet. */
  timeSheet?: Maybe<TimeSheet>;
}

const DRIVER_DAY_INCLUDES =
  'driver,tender-job-schedule-shifts.time-cards,tender-job-schedule-shifts.job-schedule-shift.job.job-production-plan';
const CREW_INCLUDES = ['resource', 'resource-classification'];
/** Includes the plan's crew, because colleagues go on adding machines, which the sheet offers. */
const REQUIREMENT_INCLUDES: IncludeTree = [
  ...CREW_INCLUDES,
  {
    'job-production-plan': [
      'customer',
      { 'equipment-requirements': CREW_INCLUDES, 'labor-requirements': CREW_INCLUDES },
    ],
  },
];

/** The time sheet of a driver's day, a laborer, a machine or a whole plan, with all that its editor needs. Put it in a card. */
export const SubjectTimeSheet = observer(function SubjectTimeSheet({
  subjectModelName,
  subjectId,
  timeSheet,
  ...editor
}: Props) {
  const store = useService(Store);
  const [deletedCount, setDeletedCount] = useState(0);

  // The key leaves out the sheet, because the form must stay open when its own save creates the sheet.
  const loaded = useComputedTask([subjectModelName, subjectId, deletedCount], function* () {
    const held = timeSheet?.isDeleted ? undefined : timeSheet;

    return yield* OPENERS[subjectModelName](store, subjectId, held);
  });

  function afterDestroy() {
    setDeletedCount(deletedCount + 1);
    editor.afterDestroy?.();
  }

  return (
    <Loaded from={loaded.current}>
      {({ sheet, ...choices }) => (
        <>
          <TimeSheetEditor {...editor} {...choices} {...{ sheet, afterDestroy }}>
            {sheet.timeSheet && <SheetRejection timeSheet={sheet.timeSheet} />}
            {sheet.subject?.isA('crew-requirement') && sheet.subject.jobProductionPlan && (
              <TimeOffInHours
                plan={sheet.subject.jobProductionPlan}
                sheets={[{ subjectId, title: sheet.subject.resource?.nickname ?? '', form: sheet }]}
              />
            )}
          </TimeSheetEditor>
          {sheet.subject?.isA('crew-requirement') && sheet.isEditable && (
            <CrewLinks sheet={sheet} requirement={sheet.subject} />
          )}
        </>
      )}
    </Loaded>
  );
});

type Opened = LineItemsProps & { sheet: TimeSheetForm };

function* openDriverDay(store: Store, subjectId: string, timeSheet: Maybe<TimeSheet>): Flow<Opened> {
  const day = yield* store.find('trucker-shift-set', subjectId, {
    reload: true,
    include: DRIVER_DAY_INCLUDES,
  });
  const shifts = day.tenderJobScheduleShifts;
  const sheet = yield* openTimeSheetForm(store.app, {
    timeSheet,
    subjectId,
    subjectModelName: 'trucker-shift-set',
    startAt: day.earliestStartAt,
    endAt: sortBy(shifts, 'endAt').at(-1)?.endAt,
    timeZoneId: day.timeZoneId,
  });

  return {
    sheet,
    brokerId: day.brokerId,
    truckerId: day.truckerId,
    plans: uniqBy(compact(shifts.map((shift) => shift.jobProductionPlan)), 'id'),
  };
}

function* openRequirement(store: Store, subjectId: string, timeSheet: Maybe<TimeSheet>): Flow<Opened> {
  const requirement = yield* store.find('crew-requirement', subjectId, {
    reload: true,
    include: REQUIREMENT_INCLUDES,
  });
  const plan = requirement.jobProductionPlan;

  if (requirement.isA('labor-requirement'))
    yield* orIfFailed(requirement.load('equipmentRequirements'), undefined);

  const sheet = yield* openTimeSheetForm(store.app, {
    timeSheet,
    subjectId,
    subjectModelName: requirement.recordSchema.resource,
    startAt: requirement.expectedStartAt,
    endAt: requirement.expectedEndAt,
    timeZoneId: requirement.timeZoneId,
  });

  return {
    sheet,
    brokerId: plan?.customer?.brokerId,
    plans: compact([plan]),
    ...(plan?.projectId ? yield* loadProjectCosts(plan) : {}),
  };
}

function* openPlan(store: Store, subjectId: string, timeSheet: Maybe<TimeSheet>): Flow<Opened> {
  const plan = yield* store.find('job-production-plan', subjectId, { reload: true, include: 'customer' });
  const sheet = yield* openTimeSheetForm(store.app, {
    timeSheet,
    subjectId,
    subjectModelName: 'job-production-plan',
    startAt: expectedStartAt(plan),
    endAt: isCalledOff(plan) ? undefined : plan.endAt,
    timeZoneId: zoneOf(plan),
  });

  return { sheet, brokerId: plan.customer?.brokerId, plans: [plan] };
}

const OPENERS = {
  'trucker-shift-set': openDriverDay,
  'crew-requirement': openRequirement,
  'job-production-plan': openPlan,
};
