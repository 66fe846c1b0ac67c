import { Link } from '@core/router/link';
import type { DayRange } from '@lib/dates/day-ranges';
import { groupToMap } from '@lib/lists/group-by';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import { CalendarMonth } from '@ui/calendar/calendar-month';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ListSection } from '@ui/lists/list-section';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import type { CalendarEntry } from './calendar-entries';

interface Props extends DayRange {
  entries: readonly CalendarEntry[];
}

function useSummaryOf() {
  const formatDateTime = useFormatDateTime();

  return ({ startAt, timeZoneId, detail }: CalendarEntry) =>
    joinPresent([formatDateTime(startAt, 'LT', { timeZone: timeZoneId }), detail], ' · ');
}

/** Shows a calendar entry as a row of a list. */
export const EntryRow = observer(function EntryRow({ entry, tone }: { entry: CalendarEntry; tone?: Tone }) {
  const { icon, link, title } = entry;

  return <ListItem {...{ icon, tone, link }} title={title} subtitle={useSummaryOf()(entry)} />;
});

/** Shows a month, or on a phone a list of days. */
export const UserCalendar = observer(function UserCalendar({ entries, ...range }: Props) {
  const formatWhen = useFormatWhen();
  const summaryOf = useSummaryOf();
  const byDay = groupToMap(entries, ({ day }) => day ?? '');

  return (
    <>
      <div className="max-md:hidden">
        <CalendarMonth label="Calendar" {...range}>
          {({ date }) =>
            byDay.get(date)?.map((entry) => (
              <div
                key={entry.key}
                data-tone={entry.tone}
                className="rounded-md bg-tone-soft px-1.5 py-1 text-tone-ink"
              >
                <div className="line-clamp-2 font-medium wrap-break-word">
                  {entry.link ? (
                    <Link {...entry.link} className="hover:underline">
                      {entry.title}
                    </Link>
                  ) : (
                    entry.title
                  )}
                </div>
                {summaryOf(entry)}
              </div>
            ))
          }
        </CalendarMonth>
      </div>

      <List aria-label="Calendar" className="md:hidden">
        {[...byDay].map(([day, ofDay]) => (
          <ListSection key={day} title={formatWhen(day)}>
            {ofDay.map((entry) => (
              <EntryRow key={entry.key} entry={entry} tone={entry.tone} />
            ))}
          </ListSection>
        ))}
      </List>
    </>
  );
});
