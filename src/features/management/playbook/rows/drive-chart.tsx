import { useService } from '@core/services/use-service';
import { addDays, type Day, daysApart } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { observer } from 'mobx-react-lite';
import type { PlaybookScreen } from '../screens/playbook-screen';
import type { KeyResult, Objective } from '../tree/objective-tree';

type Dated = KeyResult & { startOn: Day; endOn: Day };

const isDated = (keyResult: KeyResult): keyResult is Dated => Boolean(keyResult.startOn && keyResult.endOn);

/** Draws each key result as a bar over its days, filled by its progress. If some are selected, only those show. */
export const DriveChart = observer(function DriveChart({
  objective,
  screen,
}: {
  objective: Objective;
  screen: PlaybookScreen;
}) {
  const today = useService(DateTimeFormatter).readersToday();

  const dated = objective.keyResults.filter(isDated).filter(({ status }) => status !== 'scrapped');
  const selected = dated.filter(({ id }) => screen.isWinSelected(id));
  const shown = selected.length > 0 ? selected : dated;

  const first = shown.map(({ startOn }) => startOn).toSorted()[0];
  const last = shown
    .map(({ endOn }) => endOn)
    .toSorted()
    .at(-1);
  if (!first || !last)
    return <p className="px-gutter py-2 text-ink-muted">No key result has a start and an end.</p>;

  const length = daysApart(first, last) + 1;
  const percentAt = (day: Day) => Math.min(Math.max((daysApart(first, day) / length) * 100, 0), 100);

  return (
    <figure className="px-gutter py-3" aria-label={`Drive chart of ${objective.label}`}>
      <div className="relative grid grid-cols-1 gap-2">
        {shown.map(({ id, title, startOn, endOn, completionPercentageCalculated: progress }) => (
          <div key={id}>
            <p className="flex justify-between gap-3 text-xs text-ink-muted">
              <span className="truncate">{title}</span>
              <span className="tabular-nums">{Math.round((progress ?? 0) * 100)}%</span>
            </p>
            <div className="relative h-3 rounded-sm bg-sunken">
              <div
                className="absolute inset-y-0 overflow-hidden rounded-sm bg-accent-soft"
                style={{ left: `${percentAt(startOn)}%`, right: `${100 - percentAt(addDays(endOn, 1))}%` }}
              >
                <div className="h-full bg-accent" style={{ width: `${(progress ?? 0) * 100}%` }} />
              </div>
            </div>
          </div>
        ))}
        {today >= first && today <= last && (
          <div
            className="absolute inset-y-0 w-px bg-danger"
            style={{ left: `${percentAt(today)}%` }}
            title="Today"
          />
        )}
      </div>
      <figcaption className="mt-1 flex justify-between text-xs text-ink-subtle">
        <span>{formatDay(first, 'll')}</span>
        <span>{formatDay(last, 'll')}</span>
      </figcaption>
    </figure>
  );
});
