import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { SubjectTimeSheet } from '@features/time-sheets/sheet-form/subject-time-sheet';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { zoneOf } from '@records/zones/zone-of';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { TimeSheetRoute } from './time-sheet.route';

export const TimeSheetView = routeView(TimeSheetRoute, ({ modelTask }) => {
  const navigate = useNavigate();

  return (
    <RecordPage
      from={modelTask}
      title="Time Sheet"
      icon="time-sheet"
      header={(timeSheet) => ({
        title: joinPresent([timeSheet.subjectName, 'Time Sheet'], ' · '),
        subtitle: describe(timeSheet),
      })}
    >
      {(timeSheet) => (
        <>
          <Card>
            {timeSheet.subjectId && (
              <SubjectTimeSheet
                timeSheet={timeSheet}
                subjectId={timeSheet.subjectId}
                subjectModelName={kindOf(timeSheet)}
                afterDestroy={() => navigate('browse', { replace: true })}
              />
            )}
          </Card>
          {timeSheet.timeSheetStatusChanges.length > 0 && (
            <Card title="History">
              {sortByDescending(timeSheet.timeSheetStatusChanges, 'changedAt').map((change) => (
                <CardBody key={change.id} className="wrap-anywhere">
                  <StatusChangeDisplay statusChange={change} timeZoneId={zoneOf(timeSheet)} />
                </CardBody>
              ))}
            </Card>
          )}
        </>
      )}
    </RecordPage>
  );
});

function kindOf({ subjectModelName: name }: TimeSheet) {
  return name === 'trucker-shift-set' || name === 'job-production-plan' ? name : 'crew-requirement';
}

function describe({ subject }: TimeSheet): string {
  if (subject?.isA('job-production-plan'))
    return joinPresent([formatDay(subject.startOn), subject.jobNumber], ' · ');
  if (subject?.isA('trucker-shift-set'))
    return joinPresent([formatDay(subject.startOn), subject.trucker?.companyName], ' · ');
  if (!subject?.isA('crew-requirement')) return '';

  return joinPresent(
    [formatDay(subject.startOnEffective), subject.classificationName, subject.jobProductionPlan?.jobName],
    ' · ',
  );
}
