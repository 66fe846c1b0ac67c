import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { TimeSheetStatusActions } from '@features/time-sheets/sheet-form/time-sheet-status';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { onDemand } from '@ui/loading/on-demand';
import { useNow } from '@ui/motion/use-now';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DriverDay } from '../records/active-driver-day';

const SubjectTimeSheet = onDemand(
  async () => (await import('@features/time-sheets/sheet-form/subject-time-sheet')).SubjectTimeSheet,
);

const INCLUDES = [
  'subject',
  'time-sheet-line-items',
  ...[
    'cost-code',
    'craft-class',
    'time-sheet',
    'time-sheet-line-item-classification',
    'job-production-plan',
    'implicit-job-production-plan',
    'explicit-job-production-plan',
  ].map((path) => `time-sheet-line-items.${path}`),
];

/** The day's hours by cost code. It is open from the start of the day until the sheet has been handed in. */
export const TimeSheetCard = observer(function TimeSheetCard({ driverDay }: { driverDay: DriverDay }) {
  const now = useNow();
  const [isEditing, setIsEditing] = useState(false);

  const sheets = useQueryAll('time-sheet', {
    filter: { subject: `TruckerShiftSet|${driverDay.id}` },
    include: INCLUDES,
  });
  // The office may send the sheet back while the driver's phone is open.
  useRefreshWhileShown(sheets, { every: 5 * 60_000 });

  const timeSheet = sheets.value?.find(({ isDeleted }) => !isDeleted);
  const isHandedIn = timeSheet?.status === 'submitted' || timeSheet?.status === 'approved';
  const hasStarted = !driverDay.earliestStartAt || now >= driverDay.earliestStartAt;
  const terms = driverDay.trucker?.timeSheetSubmissionTerms;

  function afterSave() {
    setIsEditing(false);
    sheets.retry();
  }

  return (
    <Card>
      <CardSection
        title="Time Sheet"
        sectionName={`time sheet ${driverDay.id}`}
        summary={
          timeSheet && (
            <span className="flex items-center gap-2">
              {formatHoursMinutes(timeSheet.durationMinutes)}
              <StatusBadge status={timeSheet.status} />
            </span>
          )
        }
        isInitiallyOpen={hasStarted && !isHandedIn && !sheets.isLoading}
      >
        <Loaded from={sheets}>
          {() =>
            isEditing ? (
              <SubjectTimeSheet
                subjectModelName="trucker-shift-set"
                subjectId={driverDay.id}
                afterDestroy={afterSave}
                {...{ timeSheet, afterSave }}
              />
            ) : (
              <CardBody className="flex flex-wrap items-center gap-2">
                <Btn icon="edit" onClick={() => setIsEditing(true)}>
                  {timeSheet ? 'Open Time Sheet' : 'Start Time Sheet'}
                </Btn>
                {timeSheet && <TimeSheetStatusActions timeSheet={timeSheet} afterSave={sheets.retry} />}
              </CardBody>
            )
          }
        </Loaded>
        {terms && (
          <CardBody className="text-xs wrap-anywhere whitespace-pre-line text-ink-muted">{terms}</CardBody>
        )}
      </CardSection>
    </Card>
  );
});
