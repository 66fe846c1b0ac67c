import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { conceptOf } from '@records/plans/segments/plan-concept';
import { zoneOf } from '@records/zones/zone-of';
import { ChartTimeAxis } from '@ui/charts/axes';
import { Chart } from '@ui/charts/chart';
import { Band } from '@ui/charts/marks';
import { timeScale } from '@ui/charts/scales';
import { observer } from 'mobx-react-lite';

interface Span {
  startTime: Date | null;
  endTime: Date | null;
  isProductive: boolean;
}

/**
 * Returns the times at which segments start or end, each once. If a segment has no length, the segments after it have no times.
 */
export function ticksOf(spans: readonly Span[]): Date[] {
  return uniq(compact(spans.flatMap(({ startTime, endTime }) => [startTime, endTime])));
}

/** The segments on the axis. A new segment has no planned minutes until it is saved, so until then the axis stays as it was. */
class AxisState extends ViewState<{ plan: RecordOf<'job-production-plan'> }> {
  @tracked accessor spans: readonly Span[] = [];

  override setUp(): void {
    this.watch(
      () => {
        const { plan } = this.props;
        if (plan.jobProductionPlanSegments.some(({ isNew }) => isNew)) return null;

        return conceptOf(plan).segments.map(({ startTime, endTime, isProductive }) => ({
          startTime,
          endTime,
          isProductive,
        }));
      },
      (spans) => (this.spans = spans ?? this.spans),
    );
  }
}

/** Shows the plan's day, with a tick wherever a segment ends and the next one starts. */
export const PlanTimeAxis = observer(function PlanTimeAxis({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const { spans } = useViewState(AxisState, { plan });
  const ticks = ticksOf(spans);
  if (ticks.length < 2) return null;

  return (
    <Chart label="The plan's day" height={100}>
      {(plot) => {
        const xScale = timeScale(plot, ticks);

        return (
          <>
            {spans.map(({ startTime, endTime, isProductive }, index) =>
              startTime && endTime ? (
                <Band
                  key={index}
                  plot={plot}
                  x={xScale(startTime)}
                  width={xScale(endTime) - xScale(startTime)}
                  color={isProductive ? 'green' : 'blue'}
                />
              ) : null,
            )}
            <ChartTimeAxis
              {...{ plot, xScale }}
              timeZoneId={zoneOf(plan)}
              timeAxisTicks={ticks}
              pattern="h:mm A"
            />
          </>
        );
      }}
    </Chart>
  );
});
