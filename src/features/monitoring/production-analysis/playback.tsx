import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { addMinutes, MS_PER_MINUTE } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { countOf } from '@lib/text/pluralize';
import type { TruckStateName } from '@records/truck-states/truck-state-log';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { type AnalysedTruck, type DayAnalysis, type SiteStreak, stateAt } from './day-analysis';

const STEP_MS = 100;
const MOST_TRUCKS = 5;

const PLACES: {
  title: string;
  states: TruckStateName[];
  visits?: (day: DayAnalysis) => SiteStreak['visits'];
  isRoad?: boolean;
}[] = [
  {
    title: 'At the material site',
    states: ['wait_at_material_site', 'handle_load_at_material_site'],
    visits: (day) => day.materialSites.flatMap(({ visits }) => visits),
  },
  { title: 'To the job site', states: ['driving_to_job_site'], isRoad: true },
  {
    title: 'At the job site',
    states: ['wait_at_job_site', 'handle_load_at_job_site'],
    visits: (day) => day.jobSite.visits,
  },
  { title: 'Back to the material site', states: ['driving_to_material_site'], isRoad: true },
];

interface Props {
  day: DayAnalysis;
  span: NonNullable<DayAnalysis['span']>;
  /** The truck whose state at the selected time is named. */
  picked: AnalysedTruck | undefined;
  formatTime: (at: Date) => string;
}

class PlaybackState extends ViewState<Props> {
  /** The time that the user has selected. Null until the user plays the day or moves the slider. */
  @tracked accessor movedTo: Date | null = null;

  get selectedTime(): Date {
    return this.movedTo ?? this.props.span.start;
  }

  readonly playTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { start, productionEndAt } = this.props.span;
    if (this.selectedTime >= productionEndAt) this.movedTo = start;

    while (this.selectedTime < productionEndAt) {
      yield* sleep(STEP_MS);
      this.movedTo = addMinutes(this.selectedTime, 1);
    }
  });

  readonly moveTo = (at: Date): void => {
    this.playTask.cancelAll();
    this.movedTo = at;
  };

  readonly reset = (): void => {
    this.playTask.cancelAll();
    this.movedTo = null;
  };
}

/** Plays the day on a map: it shows where each truck was at each minute. */
export const Playback = observer(function Playback(props: Props) {
  const state = useViewState(PlaybackState, props);
  const { day, span, picked, formatTime } = props;
  const { selectedTime: at, movedTo, playTask } = state;

  const trucks = day.trucks.flatMap((truck) => {
    const current = stateAt(truck, at);
    if (!current) return [];

    const minutesIn = (Number(at) - Number(current.startAt)) / MS_PER_MINUTE;
    return { truck, current, minutesIn, progress: current.duration > 0 ? minutesIn / current.duration : 0 };
  });

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <Btn size="sm" onClick={() => (playTask.isRunning ? playTask.cancelAll() : playTask.start())}>
          {playTask.isRunning ? 'Pause' : 'Play the Day'}
        </Btn>
        <Btn size="sm" isDisabled={!movedTo} onClick={state.reset}>
          Start Over
        </Btn>
        <input
          type="range"
          aria-label="Time of day"
          aria-valuetext={formatTime(at)}
          className="min-w-40 grow accent-accent touch:h-11"
          min={Number(span.start)}
          max={Number(span.productionEndAt)}
          step={MS_PER_MINUTE}
          value={Number(at)}
          onChange={({ target }) => state.moveTo(new Date(target.valueAsNumber))}
        />
        <b className="tabular-nums">{formatTime(at)}</b>
      </div>
      {picked && (
        <p>
          <b>{picked.label}</b> · {stateAt(picked, at)?.stateLabel ?? 'Not at work'}
        </p>
      )}
      <div className="grid grid-cols-1 gap-2 sm:grid-cols-2">
        {PLACES.map(({ title, states, visits, isRoad }) => {
          const here = trucks.filter(({ current }) => states.includes(current.name));
          const shown = sortBy(isRoad ? here : here.slice(0, MOST_TRUCKS), 'minutesIn');
          const tripCount = visits?.(day).filter((visit) => visit.at <= at).length;

          return (
            <section key={title} aria-label={title} className="rounded-control bg-sunken p-3">
              <p className="flex justify-between gap-2 text-xs text-ink-muted">
                {title}
                {tripCount !== undefined && movedTo && <span>{countOf(tripCount, 'trip')}</span>}
              </p>
              <div className={isRoad ? 'relative mr-6 h-7' : 'flex h-7 items-center gap-1'}>
                {shown.map(({ truck, progress }) => (
                  <span
                    key={truck.shift.id}
                    title={truck.label}
                    className={isRoad ? 'absolute top-1 transition-[left]' : undefined}
                    style={isRoad ? { left: `${100 * progress}%` } : undefined}
                  >
                    <Icon name="truck" />
                  </span>
                ))}
                {here.length > shown.length && <b className="text-xs">+ {here.length - shown.length}</b>}
              </div>
            </section>
          );
        })}
      </div>
    </div>
  );
});
