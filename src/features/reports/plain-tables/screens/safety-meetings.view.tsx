import { routeView } from '@core/router/route-view';
import { formatJobName } from '@lib/labels/job-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { SafetyMeetingsRoute } from './safety-meetings.route';

const WRAPS = { wraps: true, className: 'min-w-24 sm:min-w-32' };

export const SafetyMeetingsView = routeView(SafetyMeetingsRoute, ({ screen, modelTask }) => {
  const formatDateTime = useFormatDateTime();
  const { organizer, attendee } = screen;

  return (
    <ReportPage
      title="Safety Meetings"
      subtitle="Who was asked to each safety meeting, and who came"
      icon="users"
      toolbar={<ListFilters screen={screen} />}
      from={modelTask}
      isEmpty={(rows) => rows.length === 0}
      empty={{
        title: 'No safety meetings',
        description: 'Meetings that were held for the plans of these days show here.',
      }}
    >
      {(loaded) => {
        const rows = loaded.filter(
          ({ meeting }) =>
            (!organizer || meeting.organizerId === organizer) &&
            (!attendee || meeting.meetingAttendees.some(({ userId }) => userId === attendee)),
        );

        return (
          <>
            <Figures>
              <CardCell label="Meetings">{formatNumber(rows.length)}</CardCell>
              <CardCell label="Attendees">
                {formatNumber(sumBy(rows, ({ meeting }) => meeting.meetingAttendees.length))}
              </CardCell>
            </Figures>
            <DataTable
              title="Meetings"
              isExportable
              rows={rows}
              columns={[
                {
                  header: 'Start',
                  value: ({ meeting }) => meeting.startAt,
                  cell: ({ meeting }) =>
                    formatDateTime(meeting.startAt, 'll LT', { timeZone: zoneOf(meeting) }),
                },
                { header: 'Subject', value: ({ meeting }) => meeting.subject, ...WRAPS },
                { header: 'Organizer', value: ({ meeting }) => meeting.organizer?.name, isWideOnly: true },
                {
                  header: 'Jobs',
                  value: ({ plans }) => plans.map(formatJobName).join(', '),
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Attendees',
                  type: 'number',
                  value: ({ meeting }) => meeting.meetingAttendees.length,
                  isWideOnly: true,
                },
                {
                  header: 'Present',
                  type: 'number',
                  value: ({ meeting }) =>
                    meeting.meetingAttendees.filter(({ isPresent }) => isPresent).length,
                },
              ]}
            />
          </>
        );
      }}
    </ReportPage>
  );
});
