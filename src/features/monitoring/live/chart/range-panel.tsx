import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { RangeProduction } from '@features/driver-movement/range-production/range-production';
import { minutesOf } from '@features/driver-movement/tracks/track';
import { isRecorded } from '@features/incidents/of-plans/detected-incident-values';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';
import type { ChartState } from './chart-state';
import { type MarkedRange, rangeOfDetected } from './marked-range';

function useRangeText({ zone }: { zone: Zone }): (range: MarkedRange) => string {
  const { format, formatRange } = useService(DateTimeFormatter);
  const options = { timeZone: zone };

  return ({ startAt, endAt, isOpenEnded }) =>
    isOpenEnded ? `${format(startAt, 'LT', options)} to now` : formatRange(startAt, endAt, options);
}

/** Shows the selected range and what was produced in it. The user can save it as an incident. */
export const RangePanel = observer(function RangePanel({ chart }: { chart: ChartState }) {
  const { plan, monitor } = chart.props;
  const textOf = useRangeText(plan);
  const range = chart.selectedRange;
  const clear = () => (chart.selectedRange = null);

  const recordTask = useTask({ policy: 'drop' }, function* () {
    if (!range || !(yield* monitor.createProductionIncidentTask.perform(range))) return;

    // During the save, the user may have selected another range, which must stay.
    if (chart.selectedRange === range) clear();
  });

  if (!range || chart.isDragging) return null;

  return (
    <section aria-label="Marked range" className="grid grid-cols-1 gap-2 bg-sunken p-gutter">
      <div className="flex items-center justify-between gap-2">
        <p className="font-medium">
          {textOf(range)} · {minutesOf(range)} min
        </p>
        <Btn size="sm" onClick={clear}>
          Clear
        </Btn>
      </div>
      <RangeProduction
        {...{ range, plan }}
        loads={plan.transactions}
        timeZoneId={plan.zone}
        afterSaveIncident={() => {
          clear();
          monitor.refreshTask.start(false);
        }}
      >
        {range.detected && isRecorded(range.detected, plan.listedIncidents) ? (
          <Badge icon="check">Recorded</Badge>
        ) : (
          <Btn
            size="sm"
            variant="primary"
            isPending={recordTask.isRunning}
            onClick={() => recordTask.start()}
          >
            Record Production Incident
          </Btn>
        )}
      </RangeProduction>
    </section>
  );
});

export const DetectedIncidents = observer(function DetectedIncidents({ chart }: { chart: ChartState }) {
  const { plan, monitor } = chart.props;
  const textOf = useRangeText(plan);
  if (monitor.detectedIncidents.length === 0) return null;

  return (
    <CardBody className="flex flex-wrap items-center gap-2">
      <span className="text-ink-muted">Detected slowdowns</span>
      {monitor.detectedIncidents.map((detected) => {
        const range = rangeOfDetected(detected, plan.lastRefreshedAt);
        const isPicked = chart.selectedRange?.detected?.start_at === detected.start_at;

        return (
          <Btn
            key={detected.start_at}
            size="sm"
            tone="orange"
            aria-pressed={isPicked}
            onClick={() => (chart.selectedRange = isPicked ? null : range)}
          >
            {textOf(range)}
          </Btn>
        );
      })}
    </CardBody>
  );
});
